#pragma once
// Buying coins by bank transfer: an overlay over the welfare panel that says what to transfer and shows it as a QR
// picture. The picture comes from the web service whose address stands in the store under "pelq.qr.host", or after
// --qr-service on the command line.

namespace BankTopupPanel {
void Open();
bool IsOpen();
}  // namespace BankTopupPanel
