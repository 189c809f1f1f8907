namespace Vantor;

/// <summary>Returns the data about the device and the receipt that purchase requests contain, and the date when the player's account was created.</summary>
public static class PurchaseRequestExtensions
{
    extension(HelperCore)
    {
        public static string GetStoreName() => "google";

        /// <summary>Returns when the account of the signed-in player was created, in UTC.</summary>
        public static DateTime GetUserCreationDate() => FirebaseController.User!.CreationTime;

        /// <summary>Returns the IDs of the device, the player and the session. A desktop has no advertising ID.</summary>
        public static ExtraLogInfo GetExtraLogInfo() => new()
        {
            app_version = Constants.VERSION,
            store_vendor_id = SaveGameController.DeviceUniqueID,
            kd_user_id = SaveGameController.UserID,
            kd_session_id = SaveGameController.SessionID,
        };

        /// <summary>
        /// Returns the purchase token from a receipt, or an empty text without a receipt. Null if the receipt can't be read: no request must be sent then.
        /// </summary>
        public static string? GetCleanIAPTokenReceipt(string? rawReceipt)
        {
            if (string.IsNullOrEmpty(rawReceipt))
                return "";
            if (ReadTextMember(HelperCore.ReadPurchaseData(rawReceipt), "purchaseToken") is { Length: > 0 } token)
                return token;

            Log.Error("The IAP receipt payload failed to get [Payload][json][purchaseToken]: the purchase stays pending");
            return null;
        }

        /// <summary>Returns the purchase data in the platform's receipt, as JSON. Null if the receipt can't be read.</summary>
        public static string? ReadPurchaseData(string? rawReceipt) => ReadTextMember(ReadTextMember(rawReceipt, "Payload"), "json");
    }

    /// <summary>Returns a text from a JSON object. Null if the JSON is invalid or doesn't contain this text.</summary>
    static string? ReadTextMember(string? json, string name)
    {
        try
        {
            using var document = JsonDocument.Parse(json ?? "");
            return document.RootElement is { ValueKind: JsonValueKind.Object } members
                && members.TryGetProperty(name, out var text) && text.ValueKind == JsonValueKind.String ? text.GetString() : null;
        }
        // a text with an invalid escape sequence causes an InvalidOperationException
        catch (Exception failure) when (failure is JsonException or InvalidOperationException)
        {
            return null;
        }
    }
}
