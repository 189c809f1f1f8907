namespace Vantor.Utils;

/// <summary>Creates IDs that are unique among all devices.</summary>
public static class GenerateUniqueHvString
{
    const string AllowedCharacters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    /// <summary>Returns the device's ID, the local time and ten random characters.</summary>
    public static string GenerateOvUniqueString()
    {
        var localTime = World.Current.Clock.GetLocalNow().ToString("yyyy'-'MM'-'dd'T'HH':'mm':'ss", CultureInfo.InvariantCulture);
        var randomCharacters = new string(World.Current.Random.GetItems<char>(AllowedCharacters, 10));
        return SaveGameController.DeviceUniqueID + localTime + randomCharacters;
    }
}
