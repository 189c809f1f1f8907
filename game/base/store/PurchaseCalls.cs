using System.Text.Json.Nodes;

namespace Vantor;

/// <summary>What purchase requests tell the server, and what is known of the account.</summary>
public static class PurchaseCalls
{
    extension(HelperCore)
    {
        public static string GetStoreName() => "google";

        /// <summary>When the account of the player who is signed in began, in universal time.</summary>
        public static DateTime GetUserCreationDate() => FirebaseController.User!.Created;

        /// <summary>There is no advertising id on a desktop.</summary>
        public static ExtraLogInfo GetExtraLogInfo() => new()
        {
            app_version = Constants.VERSION,
            store_vendor_id = SaveGameController.DeviceUniqueID,
            kd_user_id = SaveGameController.UserID,
            kd_session_id = SaveGameController.SessionID,
        };

        /// <summary>The store's token of a purchase; empty without a receipt. None for a receipt that can't be read: then nothing may be
        /// sent, and the purchase stays pending.</summary>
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
                // told below
            }
            Log.Error("The IAP receipt payload failed to get [Payload][json][purchaseToken]: the purchase stays pending");
            return null;
        }
    }
}
