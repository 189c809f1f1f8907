namespace Vantor;

/// <summary>A pig that fills with gems, and waits to be tickled.</summary>
public sealed class PiggyFeature : IFeature
{
    public void AddTo(World world)
    {
        CityMainPage.Add(world, CityEdge.Guests, 0, PiggyBankIcon.Build);
        ScenePages.Add(world, new(PopupPiggyBank.PageName, PopupPiggyBank.Build) { IsPopup = true, QueuePriority = 70 });
    }
}

static class Piggy
{
    public const int Sizes = 5;

    public static PiggyBankData Own => Containers.Get<RuntimePlayerWalletScriptable>().Data.piggyBank;

    public static SettingsPiggyBankData Rules => Containers.Get<SettingsPiggyBankScriptable>().Data;

    public static PiggyState State => Rules.GetState(Own, GameTimeController.GetServerCurrentTime());

    /// <summary>How it looks with so much in it: thin at first, and with the last gem it can hardly stand.</summary>
    public static Picture? PictureOf(float share) => Icons.Portrait($"ware_piggy_{Math.Clamp(1 + (int)(share * (Sizes - 1)), 1, Sizes)}");
}
