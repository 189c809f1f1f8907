namespace Vantor;

/// <summary>Adds the popup that asks the player to rate the game. It looks like a guest book.</summary>
public sealed class GameReviewFeature : IFeature
{
    const int QueueOrder = 85;

    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<GameReviewController>(world);
        ScenePages.AddPage(world,
            new(GameReviewController.IN_GAME_REVIEW, PopupGameReviewController.Build)
            {
                IsPopup = true,
                QueueSettings = (QueuedPageKind.Unsolicited, QueueOrder),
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
