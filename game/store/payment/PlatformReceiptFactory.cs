using System.Text.Json.Nodes;

namespace Vantor;

/// <summary>Converts a payment's token to the receipt format that platforms use.</summary>
static class PlatformReceiptFactory
{
    /// <summary>Returns a JSON text. It contains another JSON text, and this one a third, which holds the token.</summary>
    public static string CreateReceipt(string purchaseToken)
    {
        var purchase = new JsonObject { ["purchaseToken"] = purchaseToken };
        var payload = new JsonObject { ["json"] = purchase.ToJsonString() };
        var receipt = new JsonObject { ["Payload"] = payload.ToJsonString() };
        return receipt.ToJsonString();
    }
}
