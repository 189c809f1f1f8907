namespace Vantor.Utils;

/// <summary>Names for things that this device makes, such as requests that can be repeated.</summary>
public static class GenerateUniqueHvString
{
    const string Letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    /// <summary>The device, the local time and ten letters of chance.</summary>
    public static string GenerateOvUniqueString()
    {
        var now = World.Current.Clock.GetLocalNow();
        var chance = new string(World.Current.Random.GetItems<char>(Letters, 10));
        return $"{SaveGameController.DeviceUniqueID}{now.ToString("yyyy'-'MM'-'dd'T'HH':'mm':'ss", CultureInfo.InvariantCulture)}{chance}";
    }
}
