namespace Vantor.Analytics;

/// <summary>
/// Asks the verification service whether a purchase receipt is genuine. The result is only used for analytics; the game server delivers the purchase.
/// </summary>
public class HvIAPValidator : Component
{
    const string GOOGLE_ENDPOINT = "iap-verifier/v2/google";

    static readonly TimeSpan requestTimeout = TimeSpan.FromSeconds(15);

    public async Task<(bool IsValid, bool IsTest)> IsIAPReceiptValid(string productId, string? receipt)
    {
        var request = new GoogleReceiptRequest
        {
            product_id = productId,
            receipt = new() { data = HelperCore.ReadPurchaseData(receipt) ?? "" },
            extraLogInfo = HelperCore.GetExtraLogInfo(),
        };

        using var connection = new ServerConnection(World.Clock);
        var exchange = await World.TrackTask(connection.Send(HttpMethod.Post, APIEndpoints.VerifierAddress + GOOGLE_ENDPOINT,
            [new("X-Orvel-Bundle-Id", Constants.BUNDLE_ID)], GameJson.Serialize(request), requestTimeout));
        var response = exchange.IsSuccess ? GameJson.Deserialize<ReceiptResponse>(exchange.Text) : null;

        // without a response, the purchase counts as not genuine
        return response is null ? default : (response.valid, response.test);
    }
}
