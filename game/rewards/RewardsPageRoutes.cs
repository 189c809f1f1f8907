using Vantor.App;

namespace Vantor;

/// <summary>Opens the popups of mystery boxes, for tests and screenshots.</summary>
public sealed class RewardsPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new(UnseenMysteryBoxesOpener.PageName, static async () =>
        {
            DataContainers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData.Add(new()
            {
                mysteryboxConfigId = "gold_box",
                rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 1200 },
                    new() { rewardType = EnumType.CURRENCY, rewardSubType = "HC", value = 15 }],
            });
            await Wait.Seconds(4);
        }),
        .. ((string[])["bronze_box", "silver_box", "gold_box"]).Select(static box => new PageRoute($"{box} list", () =>
        {
            Send(new TriggerMysteryBoxInfo(box));
            return Task.CompletedTask;
        })),
    ];
}
