using System.Text.Json.Nodes;

namespace Vantor.Server;

/// <summary>Checks whether a purchase receipt is genuine. This doesn't deliver the purchase, and the receipt stays valid.</summary>
public sealed class ReceiptEndpoints : FeatureEndpoints
{
    public const string ReceiptVerificationPath = "iap-verifier/v2/google";

    public ReceiptEndpoints() => MapPost<GoogleReceiptRequest>(ReceiptVerificationPath, static (player, request, _) => VerifyReceipt(player, request));

    static ReceiptResponse VerifyReceipt(Player player, GoogleReceiptRequest request)
    {
        var order = PlayMoneyPaymentService.FindOrder(player, ReadPurchaseToken(request));
        var isGenuine = order?.storeProductId == request.product_id;

        // every genuine purchase is marked as a test, because it was paid with play money instead of real money
        return new() { valid = isGenuine, test = isGenuine };
    }

    /// <summary>Returns the id of the player that a receipt names; null if it names none. The receipt may be forged.</summary>
    public static string? FindPlayerId(GoogleReceiptRequest request)
    {
        // the token is the player's id, a hyphen and a random id without hyphens
        var token = ReadPurchaseToken(request);
        var playerIdLength = token.LastIndexOf('-');
        return playerIdLength > 0 ? token[..playerIdLength] : null;
    }

    /// <summary>Returns the text in the receipt that identifies the purchase; an empty text if the receipt is malformed.</summary>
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
