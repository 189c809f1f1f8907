namespace Vantor;

/// <summary>Offers a bundle of power-ups before an auction if the player has few left, but not too often.</summary>
public static class PowerUpAutoOffer
{
    const string EXTRA_INFO_FORMAT = "_POWER_UP_BUNDLE_{0}";

    /// <summary>Opens the offer for the current kind of auction if it is due, and waits until the player has closed it.</summary>
    public static IEnumerator CheckOffers()
    {
        var popup = World.Current.Scenes.Find<PowerUpBundleOffer>(withInactive: true);
        if (popup is null)
            yield break;

        var auctionType = GameData.Gameplay.selectedAuction.gameplayType;
        var bundle = FindUsefulBundle(auctionType);
        if (bundle is null)
            yield break;

        var cooldown = GameData.Get<SettingsPowerUpOffersScriptable>().Data.bundleCooldown;
        var offerTimes = GameData.Get<RuntimePlayerLocalGameplayScriptable>().Data;
        var isCooldownOver = offerTimes.IsPowerUpOfferAvailable(cooldown, GameTimeController.GetServerCurrentTime());
        if (!isCooldownOver)
            yield break;

        var reasonForAnalytics = string.Format(CultureInfo.InvariantCulture, EXTRA_INFO_FORMAT, auctionType);
        popup.Fill(bundle.gameProductId, reasonForAnalytics);
        AutoOpenedPopupTapBlocker.BlockTapsBriefly();
        popup.OpenPopup();
        yield return popup.WaitUntilClosed();
        offerTimes.UpdateLastPowerUpOffer(GameTimeController.GetServerCurrentTime());
    }

    /// <summary>
    /// Returns the bundle for a type of auction if the player knows all its power-ups and has few left. Returns null otherwise, and during a tutorial.
    /// </summary>
    static PowerUpBundleOfferData? FindUsefulBundle(GameplayType auctionType)
    {
        var powerUpIds = GetPowerUpsWithStock(auctionType);
        if (powerUpIds.Length == 0)
            return null;

        var bundle = GameData.Get<SettingsPowerUpOffersScriptable>().Data.GetOfferForGameplay(auctionType);
        if (bundle is null)
        {
            VtrLogger.LogException($"Gameplay type '{auctionType}' not found in bundle offers.");
            return null;
        }

        var knowsAllPowerUps = Array.TrueForAll(powerUpIds, IsKnownToPlayer);
        var isUseful = knowsAllPowerUps && HasFewPowerUpsLeft(bundle) && !HelperCore.HasTutorial();
        return isUseful ? bundle : null;
    }

    /// <summary>Returns the power-ups of which the player can own a stock, because bundles contain no others.</summary>
    static string[] GetPowerUpsWithStock(GameplayType auctionType) => [.. auctionType.AvailablePowerUpIds.Where(PowerUpBuyButtonFactory.CanPlayerOwnPowerUp)];

    /// <summary>Checks whether the player has reached the level for a power-up and has already seen its explanation.</summary>
    static bool IsKnownToPlayer(string powerUpId)
    {
        var guidePage = PowerUpGuidePopups.FindGuidePageName(powerUpId);
        return PowerUpGuidePopups.IsUnlocked(powerUpId) && (guidePage is null || PowerUpGuidePopups.HasSeenGuide(guidePage));
    }

    /// <summary>Checks whether the player's stock of a power-up in the bundle is at or below the limit from which the bundle is offered.</summary>
    static bool HasFewPowerUpsLeft(PowerUpBundleOfferData bundle) => bundle.maxPowerUps.Exists(static limit =>
    {
        var powerUpType = SubTypeParser.GetCurrencyTypeFromString(EnumType.CURRENCY, limit.id);
        return GameData.Wallet.GetAmountCurrency(powerUpType) <= limit.amount;
    });
}
