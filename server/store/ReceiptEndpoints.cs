using System.Text.Json.Nodes;

namespace Vantor.Server;

/// <summary>Checks whether a purchase receipt is genuine. This doesn't deliver the purchase, and the receipt stays valid.</summary>
public sealed class ReceiptEndpoints : FeatureEndpoints
{
    public const string ReceiptVerificationPath = "iap-verifier/v2/google";

    public ReceiptEndpoints() => MapPost<GoogleReceiptRequest>(ReceiptVerificationPath, static (player, request, _) =>
    {
        var isGenuine = PlayMoneyPaymentService.FindOrder(player, ReadPurchaseToken(request))?.storeProductId == request.product_id;
        // every genuine purchase is marked as a test, because it was paid with play money instead of real money
        return new ReceiptResponse { valid = isGenuine, test = isGenuine };
    });

    /// <summary>Returns the id of the player that a receipt names; null if it names none. The receipt may be forged.</summary>
    public static string? FindPlayerId(GoogleReceiptRequest request) =>
        ReadPurchaseToken(request) is var token && token.LastIndexOf('-') is > 0 and var end ? token[..end] : null;

    static string ReadPurchaseToken(GoogleReceiptRequest request)
    {
        try
        {
            return (string?)JsonNode.Parse(request.receipt.data)?["purchaseToken"] ?? "";
        }
        catch (Exception failure) when (failure is JsonException or InvalidOperationException)
        {
            return "";
        }
    }
}
