using System.Text.Json.Nodes;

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
            try
            {
                var payload = JsonNode.Parse(rawReceipt)!["Payload"]!.GetValue<string>();
                var json = JsonNode.Parse(payload)!["json"]!.GetValue<string>();
                if (JsonNode.Parse(json)!["purchaseToken"]!.GetValue<string>() is { Length: > 0 } token)
                    return token;
            }
            catch (Exception failure) when (failure is JsonException or NullReferenceException or InvalidOperationException or ArgumentException)
            {
                // the error is logged at the end of this method
            }
            Log.Error("The IAP receipt payload failed to get [Payload][json][purchaseToken]: the purchase stays pending");
            return null;
        }
    }
}
