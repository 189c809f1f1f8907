using Vantor.App;

namespace Vantor;

/// <summary>Opens the popups of mystery boxes, for tests and screenshots.</summary>
public sealed class RewardsPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new(UnseenMysteryBoxesOpener.PageName, ShowUnseenBox),
        CreateContentListRoute("bronze_box"),
        CreateContentListRoute("silver_box"),
        CreateContentListRoute("gold_box"),
    ];

    /// <summary>Gives the player a mystery box, and waits until it has opened by itself.</summary>
    static async Task ShowUnseenBox()
    {
        GameData.Player.mysteryboxData.Add(new()
        {
            mysteryboxConfigId = "gold_box",
            rewards =
            [
                new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 1200 },
                new() { rewardType = EnumType.CURRENCY, rewardSubType = "HC", value = 15 },
            ],
        });

        // UnseenMysteryBoxesOpener notices the new box and opens it
        await Wait.Seconds(4);
    }

    /// <summary>Creates the route to the popup that lists what a mystery box can contain.</summary>
    static PageRoute CreateContentListRoute(string boxId) =>
        new($"{boxId} list", () => PageRoute.OpenPageWithAction(() => Send(new TriggerMysteryBoxInfo(boxId))));
}
