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

        /// <summary>
        /// Returns the purchase token from a receipt, or an empty text without a receipt. Null if the receipt can't be read: no request must be sent then.
        /// </summary>
        public static string? GetCleanIAPTokenReceipt(string? rawReceipt)
        {
            // only products that are sold for real money have a receipt
            if (string.IsNullOrEmpty(rawReceipt))
                return "";

            var purchaseData = HelperCore.ReadPurchaseData(rawReceipt);
            var token = ReadTextMember(purchaseData, "purchaseToken");
            if (string.IsNullOrEmpty(token))
            {
                Log.Error("The IAP receipt payload failed to get [Payload][json][purchaseToken]: the purchase stays pending");
                return null;
            }

            return token;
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
