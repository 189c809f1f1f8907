namespace Vantor;

/// <summary>Adds the piggy bank to the city: a button and a popup that sells the gems which the piggy bank has collected.</summary>
public sealed class PiggyBankFeature : IFeature
{
    public void AddTo(World world)
    {
        CityMainPage.AddButton(world, CityPageArea.LongTermOffers, 0, PiggyBankIcon.Build);
        ScenePages.AddPage(world, new(PopupPiggyBank.PageName, PopupPiggyBank.Build) { IsPopup = true, QueueSettings = (QueuedPageKind.Unsolicited, 70) });
        ScenePages.AddPage(world, new(PopupPiggyBank.GoodbyePageName, static canvas =>
            canvas.AddConfirmationPopup(PopupPiggyBank.GoodbyePageName, TextTables.PiggyBank, "piggy_goodbye", CurrentPiggyBank.DismissPiggyBank,
                static () => [HelperConvertAndFormat.FormatNumber(CurrentPiggyBank.Data.currentAmount)],
                closesAllPopups: true, modelName: $"ware_piggy_{CurrentPiggyBank.PigPictureCount}"))
        {
            IsPopup = true,
        });
    }
}

/// <summary>Access to the player's current piggy bank, its settings and its stage.</summary>
static class CurrentPiggyBank
{
    public const int PigPictureCount = 5;

    public static PiggyBankData Data => DataContainers.Get<RuntimePlayerWalletScriptable>().Data.piggyBank;

    public static SettingsPiggyBankData Settings => DataContainers.Get<SettingsPiggyBankScriptable>().Data;

    public static PiggyBankState AvailabilityState => Settings.GetState(Data, GameTimeController.GetServerCurrentTime());

    /// <summary>
    /// The stage of the piggy bank's offer: 0 before the gems can be bought, 1 when they can, 2 when it is full, 3 when this is the last chance to buy them.
    /// </summary>
    public static int OfferStageIndex => AvailabilityState == PiggyBankState.LAST_CHANCE ? 3 : Settings.FindConfig(Data) is not { } kind ? 0
        : Data.currentAmount >= kind.FullAmount ? 2 : Data.currentAmount >= kind.MinAmountToBuy ? 1 : 0;

    /// <summary>The last known stage of the piggy bank's offer; -1 for a new piggy bank. The popup opens by itself only at a later stage.</summary>
    public static int LastShownOfferStageIndex
    {
        get => PlayerPrefs.GetInt("piggy_seen_" + Data.piggyId, -1);
        set => PlayerPrefs.SetInt("piggy_seen_" + Data.piggyId, value);
    }

    /// <summary>True if the player can pay the price of the gems in the piggy bank.</summary>
    public static bool CanPlayerAfford => Settings.FindConfig(Data) is { } kind && IAPController.Instance.CanAfford(kind.gameProductId);

    public static void DismissPiggyBank() => new PostAPIWebRequest(EndpointType.PostPiggyDismissPiggy) { canFail = true }.Request<GameResponseBase>().Forget();

    /// <summary>Returns the picture of the pig: thin when it is empty, very fat when it is full.</summary>
    /// <param name="fillFraction">How full the piggy bank is, from 0 to 1.</param>
    public static Picture? GetPigPicture(float fillFraction) =>
        Icons.GetPortrait($"ware_piggy_{Math.Clamp(1 + (int)(fillFraction * (PigPictureCount - 1)), 1, PigPictureCount)}");
}
