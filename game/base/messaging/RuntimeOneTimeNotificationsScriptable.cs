namespace Vantor.RuntimeData;

/// <summary>What badges have announced since the game began; it isn't saved.</summary>
public class OneTimeNotificationsData
{
    /// <summary>The offer that was shown last in each of the pawnshop's slots.</summary>
    public readonly Dictionary<int, string> pawnshopDeals = [];
    public readonly List<string> haulCars = [];

    /// <summary>Items that the player could have put into his gallery.</summary>
    public readonly List<string> galleryItems = [];
    public readonly List<string> fleaMarketOffers = [];

    /// <summary>How many things of a kind the player had already seen in a building when he left it.</summary>
    public readonly Dictionary<(string Building, Type Test), int> heard = [];

    public bool HasNewDeal(int slot, string offerId) => pawnshopDeals.GetValueOrDefault(slot) != offerId;

    public void UpdateDeals(int slot, string offerId) => pawnshopDeals[slot] = offerId;
}

public class RuntimeOneTimeNotificationsScriptable : RuntimeScriptable<OneTimeNotificationsData>;
