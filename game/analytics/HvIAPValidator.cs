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
        var response = await SendToVerificationService(request);

        // without a response, the purchase counts as not genuine
        return response is null ? (false, false) : (response.valid, response.test);
    }

    /// <summary>Returns the answer of the verification service, or null if the request fails.</summary>
    async Task<ReceiptResponse?> SendToVerificationService(GoogleReceiptRequest request)
    {
        using var connection = new ServerConnection(World.Clock);
        var address = APIEndpoints.VerifierAddress + GOOGLE_ENDPOINT;
        List<KeyValuePair<string, string>> headers = [new("X-Orvel-Bundle-Id", Constants.BUNDLE_ID)];
        var body = GameJson.Serialize(request);
        var result = await World.TrackTask(connection.Send(HttpMethod.Post, address, headers, body, requestTimeout));
        return result.IsSuccess ? GameJson.Deserialize<ReceiptResponse>(result.Text) : null;
    }
}
