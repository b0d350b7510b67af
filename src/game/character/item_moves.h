#pragma once
// Moves items between bag, box and equipment of the current account's character. The server decides about every move;
// these functions carry out its messages. They read and check the whole message before they move an item.
class Message;

namespace GameScr {
void equipFromBag(int bagIndex);  // puts the item on; what was worn in its place returns to the bag
void itemBodyToBag(Message& m);
void itemMonToBag(Message& m);  // the mount, or something that it wears
void itemBagToBox(Message& m);
void itemBoxToBag(Message& m);
void bagSort(Message& m);
void boxSort(Message& m);
}  // namespace GameScr
