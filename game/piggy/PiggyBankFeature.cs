namespace Vantor;

/// <summary>Adds the piggy bank to the city: a button and a popup that sells the gems which the piggy bank has collected.</summary>
public sealed class PiggyBankFeature : IFeature
{
    public void AddTo(World world)
    {
        CityMainPage.AddButton(world, CityPageArea.LongTermOffers, positionInArea: 0, PiggyBankIcon.Build);
        ScenePages.AddPage(world, new(PopupPiggyBank.PageName, PopupPiggyBank.Build)
        {
            IsPopup = true,
            QueueSettings = (QueuedPageKind.Unsolicited, Priority: 70),
        });
        ScenePages.AddPage(world, new(PopupPiggyBank.GoodbyePageName, BuildGoodbyePopup) { IsPopup = true });
    }

    /// <summary>Builds the popup that asks whether the player really wants to give up the gems in the piggy bank.</summary>
    static UIPage BuildGoodbyePopup(SceneObject canvas) =>
        canvas.AddConfirmationPopup(PopupPiggyBank.GoodbyePageName, TextTables.PiggyBank, "piggy_goodbye",
            onConfirm: CurrentPiggyBank.DismissPiggyBank,
            getTextValues: static () => [HelperConvertAndFormat.FormatNumber(CurrentPiggyBank.Data.currentAmount)],
            closesAllPopups: true,
            modelName: CurrentPiggyBank.FattestPigName);
}

/// <summary>The stages of the offer to buy the gems in the piggy bank, in their usual order. Their numbers are stored on the player's device.</summary>
enum PiggyBankOfferStage
{
    /// <summary>The piggy bank holds too few gems to be bought.</summary>
    NotForSaleYet = 0,
    ForSale = 1,
    Full = 2,

    /// <summary>The piggy bank's time is over, but it is full and can still be bought.</summary>
    LastChance = 3,
}

/// <summary>Access to the player's current piggy bank, its settings and its stage.</summary>
static class CurrentPiggyBank
{
    /// <summary>The number of pictures of the pig. They are numbered from 1, the thinnest pig, to this number, the fattest one.</summary>
    const int PigPictureCount = 5;

    public static PiggyBankData Data => GameData.Wallet.piggyBank;

    /// <summary>The settings of the player's piggy bank. Null only if <see cref="AvailabilityState"/> is GONE.</summary>
    public static PiggyBankConfig? Config => AllSettings.FindConfig(Data);

    public static PiggyBankState AvailabilityState => AllSettings.GetState(Data, GameTimeController.GetServerCurrentTime());

    public static PiggyBankOfferStage OfferStage
    {
        get
        {
            if (AvailabilityState == PiggyBankState.LAST_CHANCE)
                return PiggyBankOfferStage.LastChance;

            var config = Config;
            if (config is null || Data.currentAmount < config.MinAmountToBuy)
                return PiggyBankOfferStage.NotForSaleYet;

            return Data.currentAmount < config.FullAmount ? PiggyBankOfferStage.ForSale : PiggyBankOfferStage.Full;
        }
    }

    /// <summary>True if the player can pay the price of the gems in the piggy bank.</summary>
    public static bool CanPlayerAfford
    {
        get
        {
            var config = Config;
            return config is not null && IAPController.Instance.CanAfford(config.gameProductId);
        }
    }

    public static string FattestPigName => GetPigPictureName(PigPictureCount);

    static SettingsPiggyBankData AllSettings => GameData.Get<SettingsPiggyBankScriptable>().Data;

    /// <summary>The name under which the device stores the last known stage. Piggy banks of the same kind share it, because they have the same id.</summary>
    static string LastKnownStageKey => "piggy_seen_" + Data.piggyId;

    /// <summary>
    /// Returns the last known stage of the offer, or null if this is the first piggy bank of its kind on this device. The popup opens by itself only at a later
    /// stage.
    /// </summary>
    public static PiggyBankOfferStage? GetLastKnownOfferStage()
    {
        var stageNumber = PlayerPrefs.GetInt(LastKnownStageKey, -1);
        return stageNumber < 0 ? null : (PiggyBankOfferStage)stageNumber;
    }

    public static void SaveLastKnownOfferStage(PiggyBankOfferStage stage) => PlayerPrefs.SetInt(LastKnownStageKey, (int)stage);

    /// <summary>Gives up the piggy bank and the gems in it. The player isn't informed if the server refuses the request.</summary>
    public static void DismissPiggyBank() =>
        new PostAPIWebRequest(EndpointType.PostPiggyDismissPiggy) { canFail = true }.Request<GameResponseBase>().Forget();

    /// <summary>Returns the picture of the pig: thin when it is empty, very fat when it is full.</summary>
    /// <param name="fillFraction">How full the piggy bank is, from 0 to 1.</param>
    public static Picture? GetPigPicture(float fillFraction)
    {
        var number = 1 + (int)(fillFraction * (PigPictureCount - 1));
        return Icons.GetModelPicture(GetPigPictureName(Math.Clamp(number, 1, PigPictureCount)));
    }

    static string GetPigPictureName(int number) => $"ware_piggy_{number}";
}
