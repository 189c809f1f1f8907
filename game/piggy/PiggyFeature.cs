namespace Vantor;

/// <summary>A pig that fills with gems, and waits to be tickled.</summary>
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

    /// <summary>It can be had from 1 on, is full with 2, and has packed its bundle with 3.</summary>
    public static int Stage => State == PiggyState.LAST_CHANCE ? 3 : Rules.Find(Own) is not { } kind ? 0 : Own.currentAmount >= kind.FullAmount ? 2 : Own.currentAmount >= kind.FirstAmount ? 1 : 0;

    /// <summary>The last stage in which this device has shown the pig; -1 for one that it doesn't know.</summary>
    public static int StageSeen
    {
        get => PlayerPrefs.GetInt("piggy_seen_" + Own.piggyId, -1);
        set => PlayerPrefs.SetInt("piggy_seen_" + Own.piggyId, value);
    }

    /// <summary>Whoever can't pay for it now keeps it until he can.</summary>
    public static bool IsWithinReach => Rules.Find(Own) is { } kind && IAPController.Instance.CanPay(kind.gameProductId);

    public static void LetGo() => new PostAPIWebRequest(EndpointType.PostPiggyDismissPiggy) { canFail = true }.Request<GameResponseBase>().Forget();

    /// <summary>How it looks with so much in it: thin at first, and with the last gem it can hardly stand.</summary>
    public static Picture? PictureOf(float share) => Icons.Portrait($"ware_piggy_{Math.Clamp(1 + (int)(share * (Sizes - 1)), 1, Sizes)}");
}
