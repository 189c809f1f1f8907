using Vantor.App;

namespace Vantor;

/// <summary>Opens the piggy bank's popup in its different stages, for screenshots.</summary>
public sealed class PiggyBankPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        CreatePopupRoute("piggy thin", gems: 7),
        CreatePopupRoute("piggy ready", gems: 63),
        CreatePopupRoute("piggy full", gems: 100),

        // the piggy bank's time is over after seven days
        CreatePopupRoute("piggy last chance", gems: 100, ageInDays: 8),

        // shows only the button on the city's page
        new("piggy corner", static () => Task.CompletedTask) { PrepareTestPlayer = static player => GivePiggyBank(player, gems: 84) },
        new("piggy sneeze", ShowSneeze) { PrepareTestPlayer = static player => GivePiggyBank(player, gems: 100) },
    ];

    /// <summary>Creates a route that opens the popup of a piggy bank with this number of gems.</summary>
    /// <param name="ageInDays">After seven days, a piggy bank can't be filled any more, and a full one can be bought for the last time.</param>
    static PageRoute CreatePopupRoute(string name, int gems, double ageInDays = 1) => new(name, OpenPopup)
    {
        PrepareTestPlayer = player => GivePiggyBank(player, gems, ageInDays),
    };

    static Task OpenPopup() => PageRoute.OpenPageAndWaitUntilLoaded(PopupPiggyBank.PageName);

    /// <summary>Plays the animation after a purchase up to the moment when the gems fly through the air.</summary>
    static async Task ShowSneeze()
    {
        await OpenPopup();
        var boughtGems = new RewardValueData { rewardType = EnumType.CURRENCY, rewardSubType = CurrencyType.HC, value = 100 };
        World.Current.Scenes.Find<PopupPiggyBank>()!.PlaySneezeAnimation([boughtGems]).Forget();
        await Wait.Seconds(1.5f);
    }

    static void GivePiggyBank(PlayerData player, int gems, double ageInDays = 1)
    {
        // players have small piggy banks at this level
        player.playerStatus.level = 9;
        player.playerWallet.piggyBank = new() { piggyId = "small", currentAmount = gems, dateStarted = DateTime.UtcNow.AddDays(-ageInDays) };
    }
}
