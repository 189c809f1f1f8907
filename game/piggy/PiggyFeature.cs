namespace Vantor;

/// <summary>The piggy bank, which fills with gems that the player can buy.</summary>
public sealed class PiggyFeature : IFeature
{
    public void AddTo(World world)
    {
        CityMainPage.Add(world, CityEdge.Guests, 0, PiggyBankIcon.Build);
        ScenePages.Add(world, new(PopupPiggyBank.PageName, PopupPiggyBank.Build) { IsPopup = true, Queue = (QueueKind.Unasked, 70) });
        ScenePages.Add(world, new(PopupPiggyBank.GoodbyeName, static canvas =>
            canvas.Question(PopupPiggyBank.GoodbyeName, Texts.PiggyBank, "piggy_goodbye", Piggy.LetGo, static () => [HelperConvertAndFormat.FormatNumber(Piggy.Own.currentAmount)], endsAll: true, portrait: $"ware_piggy_{Piggy.Sizes}")) { IsPopup = true });
    }
}

static class Piggy
{
    public const int Sizes = 5;

    public static PiggyBankData Own => Containers.Get<RuntimePlayerWalletScriptable>().Data.piggyBank;

    public static SettingsPiggyBankData Rules => Containers.Get<SettingsPiggyBankScriptable>().Data;

    public static PiggyState State => Rules.GetState(Own, GameTimeController.GetServerCurrentTime());

    /// <summary>0 until the gems can be bought, 1 when they can, 2 when the bank is full, 3 when it is about to leave.</summary>
    public static int Stage => State == PiggyState.LAST_CHANCE ? 3 : Rules.Find(Own) is not { } kind ? 0 : Own.currentAmount >= kind.FullAmount ? 2 : Own.currentAmount >= kind.FirstAmount ? 1 : 0;

    /// <summary>The last stage that was shown on this device; -1 for a new piggy bank.</summary>
    public static int StageSeen
    {
        get => PlayerPrefs.GetInt("piggy_seen_" + Own.piggyId, -1);
        set => PlayerPrefs.SetInt("piggy_seen_" + Own.piggyId, value);
    }

    /// <summary>True if the player can pay for the gems. If he can't, the bank stays until he can.</summary>
    public static bool IsWithinReach => Rules.Find(Own) is { } kind && IAPController.Instance.CanPay(kind.gameProductId);

    public static void LetGo() => new PostAPIWebRequest(EndpointType.PostPiggyDismissPiggy) { canFail = true }.Request<GameResponseBase>().Forget();

    /// <summary>Returns the pig's picture: a thin one for an empty bank (0), up to a very fat one for a full bank (1).</summary>
    public static Picture? PictureOf(float share) => Icons.Portrait($"ware_piggy_{Math.Clamp(1 + (int)(share * (Sizes - 1)), 1, Sizes)}");
}
