namespace Vantor;

/// <summary>The piggy bank, which fills with gems that the player can buy.</summary>
public sealed class PiggyBankFeature : IFeature
{
    public void AddTo(World world)
    {
        CityMainPage.AddButton(world, CityPageArea.LastingOffers, 0, PiggyBankIcon.Build);
        ScenePages.Add(world, new(PopupPiggyBank.PageName, PopupPiggyBank.Build) { IsPopup = true, Queue = (QueuedPageKind.Unsolicited, 70) });
        ScenePages.Add(world, new(PopupPiggyBank.GoodbyeName, static canvas =>
            canvas.ConfirmationPopup(PopupPiggyBank.GoodbyeName, Texts.PiggyBank, "piggy_goodbye", CurrentPiggyBank.Dismiss,
                static () => [HelperConvertAndFormat.FormatNumber(CurrentPiggyBank.Data.currentAmount)],
                closesAllPopups: true, modelName: $"ware_piggy_{CurrentPiggyBank.PictureCount}")) { IsPopup = true });
    }
}

static class CurrentPiggyBank
{
    public const int PictureCount = 5;

    public static PiggyBankData Data => DataContainers.Get<RuntimePlayerWalletScriptable>().Data.piggyBank;

    public static SettingsPiggyBankData Settings => DataContainers.Get<SettingsPiggyBankScriptable>().Data;

    public static PiggyBankState State => Settings.GetState(Data, GameTimeController.GetServerCurrentTime());

    /// <summary>0 until the gems can be bought, 1 when they can, 2 when the bank is full, 3 when it is about to leave.</summary>
    public static int Stage => State == PiggyBankState.LAST_CHANCE ? 3 : Settings.Find(Data) is not { } kind ? 0
        : Data.currentAmount >= kind.FullAmount ? 2 : Data.currentAmount >= kind.MinAmountToBuy ? 1 : 0;

    /// <summary>The last stage that was shown on this device; -1 for a new piggy bank.</summary>
    public static int LastShownStage
    {
        get => PlayerPrefs.GetInt("piggy_seen_" + Data.piggyId, -1);
        set => PlayerPrefs.SetInt("piggy_seen_" + Data.piggyId, value);
    }

    /// <summary>True if the player can pay for the gems. If he can't, the bank stays until he can.</summary>
    public static bool CanPlayerPay => Settings.Find(Data) is { } kind && IAPController.Instance.CanAfford(kind.gameProductId);

    public static void Dismiss() => new PostAPIWebRequest(EndpointType.PostPiggyDismissPiggy) { canFail = true }.Request<GameResponseBase>().Forget();

    /// <summary>Returns the pig's picture: a thin one for an empty bank (0), up to a very fat one for a full bank (1).</summary>
    public static Picture? GetPicture(float share) => Icons.Portrait($"ware_piggy_{Math.Clamp(1 + (int)(share * (PictureCount - 1)), 1, PictureCount)}");
}
