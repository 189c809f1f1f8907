namespace Vantor;

/// <summary>Checks what needs the player's attention. Features add their own checks as <c>extension(NotificationHelper)</c>.</summary>
public static class NotificationHelper
{
    /// <summary>
    /// Returns whether the player hasn't seen the thing with this ID yet. The IDs of all seen things are saved on this device, in one list for each preference
    /// key.
    /// </summary>
    public static bool CheckNotificationIsNew(string id, string preferenceKey, bool addIfNew)
    {
        var shownIds = PlayerPrefs.GetObject<List<string>>(preferenceKey, []);
        if (shownIds.Contains(id))
            return false;
        if (addIfNew)
            PlayerPrefs.SetObject<List<string>>(preferenceKey, [.. shownIds, id]);
        return true;
    }

    /// <summary>Saves the IDs of the things that the player has seen. They replace the saved list, so that outdated IDs are removed.</summary>
    public static void SaveSeenIds(IEnumerable<string> ids, string preferenceKey) => PlayerPrefs.SetObject<List<string>>(preferenceKey, [.. ids]);
}
