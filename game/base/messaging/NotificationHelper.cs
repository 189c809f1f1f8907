namespace Vantor;

/// <summary>Checks what needs the player's attention. Features add their own checks as <c>extension(NotificationHelper)</c>.</summary>
public static class NotificationHelper
{
    /// <summary>Returns whether the player hasn't seen this ID yet. The device saves a list of the seen IDs under the preference key.</summary>
    /// <param name="addIfNew">True also adds a new ID to the list, so that the next call returns false.</param>
    public static bool CheckNotificationIsNew(string id, string preferenceKey, bool addIfNew)
    {
        var seenIds = PlayerPrefs.GetObject<List<string>>(preferenceKey, []);
        if (seenIds.Contains(id))
            return false;

        if (addIfNew)
            SaveSeenIds([.. seenIds, id], preferenceKey);
        return true;
    }

    /// <summary>Adds an ID to those that the player has already seen. Does nothing if the list contains it.</summary>
    public static void MarkAsSeen(string id, string preferenceKey) => CheckNotificationIsNew(id, preferenceKey, addIfNew: true);

    /// <summary>Replaces the list of IDs that the player has already seen, so that outdated IDs are removed.</summary>
    public static void SaveSeenIds(IEnumerable<string> ids, string preferenceKey) => PlayerPrefs.SetObject<List<string>>(preferenceKey, [.. ids]);
}
