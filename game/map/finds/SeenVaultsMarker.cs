using Vantor.App;

namespace Vantor;

/// <summary>
/// Remembers for which Big 5 items the player has seen that the auction is unlocked. Also lists the auctions that a new player level unlocks.
/// </summary>
sealed class SeenVaultsMarker : ILevelUnlocks, ISeenHintsMarker
{
    static IEnumerable<Big5Item> NextItems => DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.EnabledBig5Pins.Select(Big5Item.GetNext);

    public static bool HasNew => NextItems.Any(static item => item.CanBeWon && !PlayerPrefs.GetBool(GetKey(item), false));

    public static void MarkAllSeen()
    {
        foreach (var item in NextItems)
            if (item.CanBeWon)
                PlayerPrefs.SetBool(GetKey(item), true);
    }

    static string GetKey(Big5Item item) =>
        string.Format(CultureInfo.InvariantCulture, PlayerAuctionsBigTasksData.AUCTION_UNLOCKED_KEY, item.Pin.trackingId, item.Order);

    /// <summary>
    /// Returns the Big 5 items whose auctions the new level unlocks. These are the first item of each collection and items whose tasks are already done.
    /// </summary>
    public IEnumerable<LevelUpItem> GetUnlocks(LevelUpData levelUp) =>
        from item in NextItems
        where !item.IsWon && (item.AreTasksDone || item.Order == 1) && item.Level > levelUp.oldLevel && item.Level <= levelUp.newLevel
        select new LevelUpItem(item.Name, new(item.AreTasksDone ? "find_vault-ajar_icon" : "find_vault_icon"), 0);

    public void MarkSeen() => MarkAllSeen();
}
