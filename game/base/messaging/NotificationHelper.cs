namespace Vantor;

/// <summary>Checks what needs the player's attention. Features add their own checks as <c>extension(NotificationHelper)</c>.</summary>
public static class NotificationHelper
{
    /// <summary>
    /// Returns true if this ID isn't in the list that the device saves under the preference key. The list contains the IDs that the player has already seen.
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

    /// <summary>Replaces the list of IDs that the player has already seen, so that outdated IDs are removed.</summary>
    public static void SaveSeenIds(IEnumerable<string> ids, string preferenceKey) => PlayerPrefs.SetObject<List<string>>(preferenceKey, [.. ids]);
}
