using Vantor.App;

namespace Vantor;

/// <summary>Routes to the piggy bank in its different stages, for screenshots.</summary>
public sealed class PiggyWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        Way("piggy thin", 7), Way("piggy ready", 63), Way("piggy full", 100), Way("piggy last chance", 100, days: 8),
        new("piggy corner", static () => Task.CompletedTask) { Prepare = static player => Feed(player, 84, 1) },
        new("piggy sneeze", static async () =>
        {
            await PageWay.Open(PopupPiggyBank.PageName);
            World.Current.Scenes.Find<PopupPiggyBank>()!.Sneeze([new() { rewardType = EnumType.CURRENCY, rewardSubType = CurrencyType.HC, value = 100 }]).Forget();
            await Wait.Seconds(1.5f);
        }) { Prepare = static player => Feed(player, 100, 1) },
    ];

    static PageWay Way(string name, int gems, double days = 1) => new(name, static () => PageWay.Open(PopupPiggyBank.PageName)) { Prepare = player => Feed(player, gems, days) };

    static void Feed(PlayerData player, int gems, double days)
    {
        player.playerStatus.level = 9;
        player.playerWallet.piggyBank = new() { piggyId = "small", currentAmount = gems, dateStarted = DateTime.UtcNow.AddDays(-days) };
    }
}
