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

    /// <summary>All of these were shown. Those that are gone are forgotten, so that the list doesn't grow from day to day.</summary>
    public static void MarkShown(IEnumerable<string> ids, string preferenceKey) => PlayerPrefs.SetObject<List<string>>(preferenceKey, [.. ids]);
}
