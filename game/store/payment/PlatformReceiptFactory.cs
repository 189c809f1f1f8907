using System.Text.Json.Nodes;

namespace Vantor;

/// <summary>Converts a payment's token to the receipt format that platforms use.</summary>
static class PlatformReceiptFactory
{
    public static string CreateReceipt(string token) => new JsonObject
    {
        ["Payload"] = new JsonObject { ["json"] = new JsonObject { ["purchaseToken"] = token }.ToJsonString() }.ToJsonString(),
    }.ToJsonString();
}
