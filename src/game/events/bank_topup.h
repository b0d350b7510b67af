#pragma once
// Buying coins by bank transfer: an overlay over the welfare panel that tells what to transfer, also as a QR code. A
// web service makes the picture of the code. The address of the service is given by --qr-service on the command line,
// or else stored under "pelq.qr.host".

namespace BankTopupPanel {
void Open();
bool IsOpen();
}  // namespace BankTopupPanel
