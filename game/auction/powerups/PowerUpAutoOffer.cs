namespace Vantor;

/// <summary>Offers a bundle of power-ups before an auction if the player has few left, but not too often.</summary>
public static class PowerUpAutoOffer
{
    const string EXTRA_INFO_FORMAT = "_POWER_UP_BUNDLE_{0}";

    public static IEnumerator CheckOffers()
    {
        var mode = GameData.Gameplay.selectedAuction.gameplayType;
        var powerUpConfigs = GameData.Get<SettingsPowerUpScriptable>().Data;

        // considers only power-ups of which the player can own a stock, because bundles contain no others
        string[] powerUpIds = [.. mode.AvailablePowerUpIds
            .Where(id => Currencies.IsCurrencyPowerUp(powerUpConfigs.GetConfigForPowerUp(id)!.costData.currencySubType))];
        if (powerUpIds.Length == 0 || World.Current.Scenes.Find<PowerUpBundleOffer>(withInactive: true) is not { } popup)
            yield break;
        var offers = GameData.Get<SettingsPowerUpOffersScriptable>().Data;
        if (offers.GetOfferForGameplay(mode) is not { } bundle)
        {
            VtrLogger.LogException($"Gameplay type '{mode}' not found in bundle offers.");
            yield break;
        }

        var local = GameData.Get<RuntimePlayerLocalGameplayScriptable>().Data;
        if (HelperCore.HasTutorial() || !Array.TrueForAll(powerUpIds, id => IsKnownToPlayer(id, powerUpConfigs)) || !IsRunningLow(bundle)
            || !local.IsPowerUpOfferAvailable(offers.bundleCooldown, GameTimeController.GetServerCurrentTime()))
            yield break;
        popup.Fill(bundle.gameProductId, string.Format(CultureInfo.InvariantCulture, EXTRA_INFO_FORMAT, mode));
        AutoOpenedPopupTapBlocker.BlockTapsBrieflyAndGetLastTapPosition().Forget();
        popup.OpenPopup();
        yield return popup.WaitUntilClosed();
        local.UpdateLastPowerUpOffer(GameTimeController.GetServerCurrentTime());
    }

    /// <summary>Checks whether the player has reached the level for a power-up and has already seen its explanation.</summary>
    static bool IsKnownToPlayer(string id, PowerUpConfigs powerUpConfigs) =>
        GameData.PlayerStatus.level >= powerUpConfigs.GetConfigForPowerUp(id)!.unlockLevel
        && (PowerUpGuidePopups.FindGuidePageName(id) is not { } guide || PowerUpGuidePopups.HasSeenGuide(guide));

    static bool IsRunningLow(PowerUpBundleOfferData bundle)
    {
        var wallet = GameData.Wallet;
        return bundle.maxPowerUps.Exists(limit =>
            wallet.GetAmountCurrency(SubTypeParser.GetCurrencyTypeFromString(EnumType.CURRENCY, limit.id)) <= limit.amount);
    }
}
