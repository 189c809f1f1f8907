namespace Vantor;

/// <summary>Returns the data about the device and the receipt that purchase requests contain, and the date when the player's account was created.</summary>
public static class PurchaseRequestExtensions
{
    extension(HelperCore)
    {
        /// <summary>Returns the name of the store in purchase requests.</summary>
        public static string GetStoreName() => "google";

        /// <summary>Returns when the account of the signed-in player was created, in UTC.</summary>
        public static DateTime GetUserCreationDate() => FirebaseController.User!.CreationTime;

        /// <summary>Returns the IDs of the device, the player and the session. The advertising ID stays empty, because a desktop has none.</summary>
        public static ExtraLogInfo GetExtraLogInfo() => new()
        {
            app_version = Constants.VERSION,
            store_vendor_id = SaveGameController.DeviceUniqueID,
            kd_user_id = SaveGameController.UserID,
            kd_session_id = SaveGameController.SessionID,
        };

        /// <summary>Returns the text in a receipt that identifies the payment. Null if the receipt can't be read.</summary>
        /// <param name="rawReceipt">Null or empty if the product isn't sold for real money. The result is then empty, too.</param>
        public static string? GetCleanIAPTokenReceipt(string? rawReceipt)
        {
            if (string.IsNullOrEmpty(rawReceipt))
                return "";

            var purchaseData = HelperCore.ReadPurchaseData(rawReceipt);
            var token = ReadJsonText(purchaseData, "purchaseToken");
            if (!string.IsNullOrEmpty(token))
                return token;

            Log.Error("The IAP receipt payload failed to get [Payload][json][purchaseToken]: the purchase stays pending");
            return null;
        }

        /// <summary>Returns the purchase data in the platform's receipt, as JSON. Null if the receipt can't be read.</summary>
        public static string? ReadPurchaseData(string? rawReceipt) => ReadJsonText(ReadJsonText(rawReceipt, "Payload"), "json");
    }

    /// <summary>Returns a text from a JSON object. Null if the JSON is invalid or doesn't contain this text.</summary>
    static string? ReadJsonText(string? json, string name)
    {
        try
        {
            using var document = JsonDocument.Parse(json ?? "");
            var root = document.RootElement;
            if (root.ValueKind != JsonValueKind.Object || !root.TryGetProperty(name, out var member))
                return null;

            return member.ValueKind == JsonValueKind.String ? member.GetString() : null;
        }
        catch (JsonException)
        {
            return null;
        }
        catch (InvalidOperationException)
        {
            // the text contains an invalid escape sequence
            return null;
        }
    }
}
