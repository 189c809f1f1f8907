using System.Text.Json.Nodes;

namespace Vantor;

/// <summary>Converts a payment's token to the receipt format that platforms use.</summary>
static class PlatformReceipt
{
    public static string Create(string token) => new JsonObject
    {
        ["Payload"] = new JsonObject { ["json"] = new JsonObject { ["purchaseToken"] = token }.ToJsonString() }.ToJsonString(),
    }.ToJsonString();
}
