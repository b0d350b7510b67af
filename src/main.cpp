#include "app/Main.h"
#include "port/sdl/machine.h"

int main(int count, char** words) {
  auto machine = port::openMachine(count, words);
  port::use(machine->platform());
  Main program;
  return port::run(program, machine->platform());
}
