namespace Vantor;

/// <summary>What calls for the player. What it knows of a thing stands with that thing, as <c>extension(NotificationHelper)</c>.</summary>
public static class NotificationHelper
{
    /// <summary>Whether something wasn't shown yet. What was is kept in a list of its own under each key.</summary>
    public static bool CheckNotificationIsNew(string id, string preferenceKey, bool addIfNew)
    {
        var seen = PlayerPrefs.GetObject<List<string>>(preferenceKey, []);
        if (seen.Contains(id))
            return false;
        if (addIfNew)
            PlayerPrefs.SetObject<List<string>>(preferenceKey, [.. seen, id]);
        return true;
    }
}
