using static Vantor.UserPropertiesTypes;

namespace Vantor.Analytics;

/// <summary>Updates the player's balances and totals in the analytics properties.</summary>
public class AnalyticsPropertiesController : Component
{
    bool isSessionCounted;

    static UserPropertiesData Properties => GameData.Get<RuntimeUserPropertiesScriptable>().Data;

    static PlayerAnalyticsData Counters => GameData.Get<RuntimePlayerAnalyticsScriptable>().Data;

    protected override void OnStep()
    {
        // updates the properties only in every 15th frame
        var isPlayerLoaded = SaveGameController.UserID.Length > 0;
        if (!isPlayerLoaded || !HelperCore.IsFrameToUpdate())
            return;

        if (!isSessionCounted)
            CountSession();
        SetWalletProperties();
    }

    void CountSession()
    {
        isSessionCounted = true;
        Counters.cumulativeSessions++;
        Properties.SetValue(CUMULATIVE_SESSIONS, Counters.cumulativeSessions);
    }

    /// <summary>Counts one more ad that the player has seen.</summary>
    public void SetImpressionProperties()
    {
        Counters.cumulativeAdsImpressions++;
        Properties.SetValue(CUMULATIVE_ADS_IMPRESSIONS, Counters.cumulativeAdsImpressions);
    }

    /// <summary>Counts one more purchase with real money.</summary>
    public void SetCumulativePurchase()
    {
        Counters.cumulativeIAPPurchases++;
        Properties.SetValue(CUMULATIVE_IAP_PURCHASES, Counters.cumulativeIAPPurchases);
    }

    /// <summary>Adds the price of a purchase to the money that the player has spent.</summary>
    public void SetCumulativeRevenue(double price)
    {
        Counters.cumulativeIAPRevenue += price;
        Properties.SetValue(CUMULATIVE_IAP_REVENUE, Counters.cumulativeIAPRevenue);
    }

    /// <summary>Updates the player's balances, power-ups and net worth, and some other values.</summary>
    static void SetWalletProperties()
    {
        var player = GameData.Player;
        var wallet = player.playerWallet;
        var status = player.playerStatus;
        var properties = Properties;
        properties.SetValue(CURRENT_HC, wallet.Gems);
        properties.SetValue(CURRENT_SC, wallet.Coins);
        properties.SetValue(CURRENT_LEVEL, status.level);
        properties.SetValue(CURRENT_BRICK, wallet.GetAmountMaterial(CurrencyType.BRICK));
        properties.SetValue(CURRENT_TOOL, wallet.GetAmountMaterial(CurrencyType.TOOL));
        properties.SetValue(CURRENT_SOCIAL_COINS, wallet.socialCoin);
        properties.SetValue(CURRENT_ENERGY, wallet.energy);

        // power-ups
        properties.SetValue(CURRENT_PW_KICKS, wallet.powerUpKick);
        properties.SetValue(CURRENT_PW_CALCULATORS, wallet.powerUpCalculator);
        properties.SetValue(CURRENT_PW_WALLETS, wallet.powerUpWallet);

        // net worth
        properties.SetValue(CURRENT_NW_HOUSE, status.playerHouseNetWorth);
        properties.SetValue(CURRENT_NW_GALLERY, status.galleryNetWorth);
        properties.SetValue(CURRENT_NW_LEAGUE, status.leagueNetWorth);
        properties.SetValue(CURRENT_NW_COLLECTION, status.collectionNetWorth);
        properties.SetValue(CURRENT_NW_CITY_BUILDING, status.cityBuildingNetworth);
        properties.SetValue(CURRENT_NW_SKINS, status.skinsNetworth);
        properties.SetValue(CURRENT_NW_PARKING_SPOTS, status.cityParkingSpotsNetworth);

        properties.SetValue(CURRENT_OCCUPIED_STORAGE_SLOTS, player.playerInventory.itemsData.Count);
        properties.SetValue(EXPERIMENT_SEGMENT, HvTestABTool.GetFirstSegment());
        properties.SetValue(USER_ID, player.id);
    }
}
