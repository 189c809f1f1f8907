using Vantor.App;

namespace Vantor;

/// <summary>Opens the piggy bank's popup in its different stages, for screenshots.</summary>
public sealed class PiggyBankPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        CreateRoute("piggy thin", 7), CreateRoute("piggy ready", 63), CreateRoute("piggy full", 100), CreateRoute("piggy last chance", 100, days: 8),
        new("piggy corner", static () => Task.CompletedTask) { PrepareTestPlayer = static player => FillBank(player, 84, 1) },
        new("piggy sneeze", static async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(PopupPiggyBank.PageName);
            World.Current.Scenes.Find<PopupPiggyBank>()!
                .PlaySneezeAnimation([new() { rewardType = EnumType.CURRENCY, rewardSubType = CurrencyType.HC, value = 100 }]).Forget();
            await Wait.Seconds(1.5f);
        }) { PrepareTestPlayer = static player => FillBank(player, 100, 1) },
    ];

    static PageRoute CreateRoute(string name, int gems, double days = 1) =>
        new(name, static () => PageRoute.OpenPageAndWaitUntilLoaded(PopupPiggyBank.PageName)) { PrepareTestPlayer = player => FillBank(player, gems, days) };

    static void FillBank(PlayerData player, int gems, double days)
    {
        player.playerStatus.level = 9;
        player.playerWallet.piggyBank = new() { piggyId = "small", currentAmount = gems, dateStarted = DateTime.UtcNow.AddDays(-days) };
    }
}
