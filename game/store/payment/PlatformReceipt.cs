using System.Text.Json.Nodes;

namespace Vantor;

/// <summary>The form in which platforms deliver a payment's token.</summary>
static class PlatformReceipt
{
    public static string Wrap(string token) => new JsonObject
    {
        ["Payload"] = new JsonObject { ["json"] = new JsonObject { ["purchaseToken"] = token }.ToJsonString() }.ToJsonString(),
    }.ToJsonString();
}
