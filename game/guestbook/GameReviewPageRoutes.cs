using Vantor.App;

namespace Vantor;

/// <summary>Opens the rating popup in different states, for screenshots.</summary>
public sealed class GameReviewPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("guest book open", OpenBook),
        new("guest book signed", static async () =>
        {
            await OpenBook();

            // clicks the button only shortly before the screenshot is taken, because the popup closes about two seconds after the click
            var starChoice = World.Current.Scenes.Find<StarChoiceController>()!;
            starChoice.CallLater(2.2f, starChoice.rateButton.button!.Click);
        }),
    ];

    static async Task OpenBook()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(GameReviewController.IN_GAME_REVIEW);
        World.Current.Scenes.Find<PopupGameReviewController>()!.OpenGuestBook();
        World.Current.Scenes.Find<StarChoiceController>()!.SetPreviewStarAmount(3);
    }
}
