using System.Text.Json.Nodes;

namespace Vantor;

/// <summary>Converts a payment's token to the receipt format that platforms use.</summary>
static class PlatformReceiptFactory
{
    public static string CreateReceipt(string purchaseToken) => new JsonObject
    {
        ["Payload"] = new JsonObject { ["json"] = new JsonObject { ["purchaseToken"] = purchaseToken }.ToJsonString() }.ToJsonString(),
    }.ToJsonString();
}
