using System.Text.Json.Nodes;

namespace Vantor.Server;

/// <summary>Says whether a receipt is genuine, as for a purchase, but neither uses it up nor grants anything.</summary>
public sealed class Receipts : Family
{
    public const string VerifierPath = "iap-verifier/v2/google";

    public Receipts() => Post<GoogleReceiptRequest>(VerifierPath, static (player, request, _) =>
    {
        var isGenuine = PracticeCard.Find(player, ReadToken(request))?.storeProductId == request.product_id;
        // nothing real is charged on a practice card
        return new ReceiptResponse { valid = isGenuine, test = isGenuine };
    });

    /// <summary>The player whom the receipt names; whether he has paid is another question.</summary>
    public static string? FindOwner(GoogleReceiptRequest request) =>
        ReadToken(request) is var token && token.LastIndexOf('-') is > 0 and var end ? token[..end] : null;

    static string ReadToken(GoogleReceiptRequest request)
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
