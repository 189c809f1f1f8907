namespace Vantor;

/// <summary>Adds the popup that asks the player to rate the game. It looks like a guest book.</summary>
public sealed class GameReviewFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<GameReviewController>(world);
        ScenePages.AddPage(world, new(GameReviewController.IN_GAME_REVIEW, PopupGameReviewController.Build)
        {
            IsPopup = true,

            // the popup opens by itself; waiting pages with a lower number open before it
            QueueSettings = (QueuedPageKind.Unsolicited, Priority: 85),
        });
    }
}

/// <summary>Adds the name of the rating popup's text table to TextTables.</summary>
public static class GameReviewTextTableExtensions
{
    extension(TextTables)
    {
        public static string GameReviewTableName => "GuestBookLocalization";
    }
}
