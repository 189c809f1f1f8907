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

    /// <summary>Returns the Big 5 items whose auctions require a level that the player has just reached.</summary>
    public IEnumerable<LevelUpItem> GetLevelUpItems(LevelUpData levelUp)
    {
        foreach (var item in NextBig5Items)
        {
            var isLevelNew = item.RequiredLevel > levelUp.oldLevel && item.RequiredLevel <= levelUp.newLevel;
            if (item.IsWon || !isLevelNew)
                continue;

            var pictureName = item.AreTasksDone ? "find_vault-ajar_icon" : "find_vault_icon";

            // leaves out items whose tasks aren't done yet, except the first item of a collection
            if (item.AreTasksDone || item.AuctionNumber == 1)
                yield return new(item.DisplayName, new(pictureName), levelUpgrade: 0);
        }
    }

    public void MarkAllHintsAsSeen() => MarkAuctionsAsSeen();
}
