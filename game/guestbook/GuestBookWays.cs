using Vantor.App;

namespace Vantor;

public sealed class GuestBookWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new("guest book open", static async () =>
        {
            await PageTrip.Open(GameReviewController.IN_GAME_REVIEW);
            World.Current.Scenes.Find<PopupGameReviewController>()!.DoRate();
            World.Current.Scenes.Find<StarChoiceController>()!.SetPreviewStarAmount(3);
        }),
    ];
}
