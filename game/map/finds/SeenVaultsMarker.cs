using Vantor.App;

namespace Vantor;

/// <summary>Remembers which unlocked vaults the player has seen, and lists the vaults that a new level unlocks.</summary>
sealed class SeenVaultsMarker : ILevelUnlocks, ISeenHintsMarker
{
    static IEnumerable<Big5Item> NextItems => DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.EnabledBig5Pins.Select(Big5Item.GetNext);

    public static bool HasNew => NextItems.Any(static find => find.CanBeWon && !PlayerPrefs.GetBool(GetKey(find), false));

    public static void MarkAllSeen()
    {
        foreach (var find in NextItems)
            if (find.CanBeWon)
                PlayerPrefs.SetBool(GetKey(find), true);
    }

    static string GetKey(Big5Item find) =>
        string.Format(CultureInfo.InvariantCulture, PlayerAuctionsBigTasksData.AUCTION_UNLOCKED_KEY, find.Pin.trackingId, find.Order);

    /// <summary>Returns the items whose auctions the new levels unlock: those whose tasks are done, and the first item of each collection.</summary>
    public IEnumerable<LevelUpItem> GetUnlocks(LevelUpData levelUp) =>
        from find in NextItems
        where !find.IsWon && (find.AreTasksDone || find.Order == 1) && find.Level > levelUp.oldLevel && find.Level <= levelUp.newLevel
        select new LevelUpItem(find.Name, new(find.AreTasksDone ? "find_vault-ajar_icon" : "find_vault_icon"), 0);

    public void MarkSeen() => MarkAllSeen();
}
