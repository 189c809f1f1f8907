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

    public void UpdateDeals(int slot, string offerId) => pawnshopDeals[slot] = offerId;
}

public class RuntimeOneTimeNotificationsScriptable : RuntimeScriptable<OneTimeNotificationsData>;
