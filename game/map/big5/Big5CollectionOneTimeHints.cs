using Vantor.App;

namespace Vantor;

/// <summary>Remembers which unlocked auctions for Big 5 items the player has already seen. Also lists the auctions that a new player level unlocks.</summary>
sealed class Big5CollectionOneTimeHints : ILevelUnlockProvider, IOneTimeHints
{
    /// <summary>The next item to win of each collection.</summary>
    static IEnumerable<Big5CollectionItem> NextBig5Items =>
        GameData.MapPinSettings.EnabledBig5Pins.Select(Big5CollectionItem.GetNextItem);

    public static bool HasUnseenAuctions => NextBig5Items.Any(static item => item.CanBeWon && !PlayerPrefs.GetBool(GetPreferenceKey(item), false));

    public static void MarkAuctionsAsSeen()
    {
        foreach (var item in NextBig5Items)
            if (item.CanBeWon)
                PlayerPrefs.SetBool(GetPreferenceKey(item), true);
    }

    static string GetPreferenceKey(Big5CollectionItem item) =>
        string.Format(CultureInfo.InvariantCulture, PlayerAuctionsBigTasksData.AUCTION_UNLOCKED_KEY, item.Pin.trackingId, item.AuctionNumber);

    /// <summary>Returns the Big 5 items that a new player level unlocks.</summary>
    public IEnumerable<LevelUpItem> GetLevelUpItems(LevelUpData levelUp)
    {
        foreach (var item in NextBig5Items)
        {
            var isLevelNew = item.RequiredLevel > levelUp.oldLevel && item.RequiredLevel <= levelUp.newLevel;
            if (item.IsWon || !isLevelNew)
                continue;

            // the level unlocks the item's auction or, for the first item of a collection, the tasks that come before the auction
            var isAuctionUnlocked = item.AreTasksDone;
            if (isAuctionUnlocked)
                yield return CreateLevelUpItem(item, "find_vault-ajar_icon");
            else if (item.AuctionNumber == 1)
                yield return CreateLevelUpItem(item, "find_vault_icon");
        }
    }

    static LevelUpItem CreateLevelUpItem(Big5CollectionItem item, string iconName) => new(item.DisplayName, new(iconName), levelUpgrade: 0);

    public void MarkAllHintsAsSeen() => MarkAuctionsAsSeen();
}
