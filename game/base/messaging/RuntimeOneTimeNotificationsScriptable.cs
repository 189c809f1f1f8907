namespace Vantor.RuntimeData;

/// <summary>Remembers what the city's badges have already shown since the game started. It isn't saved.</summary>
public class OneTimeNotificationsData
{
    /// <summary>The ID of the last offer that was shown in each slot of the pawnshop.</summary>
    public readonly Dictionary<int, string> pawnshopDeals = [];
    public readonly List<string> haulCars = [];

    /// <summary>The IDs of the items that were in the storage when the player last visited the gallery. The gallery's badge ignores these items.</summary>
    public readonly List<string> galleryItems = [];
    public readonly List<string> fleaMarketOffers = [];

    /// <summary>The numbers for a building's badge when the player last left the building. Each type of notification has its own number.</summary>
    public readonly Dictionary<(string Building, Type Test), int> seenBadgeCounts = [];

    /// <summary>Returns whether the city's badge hasn't shown this offer for a slot of the pawnshop yet.</summary>
    public bool HasNewDeal(int slot, string offerId) => pawnshopDeals.GetValueOrDefault(slot) != offerId;

    public void UpdateDeals(int slot, string offerId) => pawnshopDeals[slot] = offerId;
}

public class RuntimeOneTimeNotificationsScriptable : RuntimeScriptable<OneTimeNotificationsData>;
