namespace Vantor;

/// <summary>Adds the popup that asks the player to rate the game. It looks like a guest book.</summary>
public sealed class GuestBookFeature : IFeature
{
    const int QueueOrder = 85;

    public void AddTo(World world)
    {
        CitySystems.Add<GameReviewController>(world);
        ScenePages.Add(world,
            new(GameReviewController.IN_GAME_REVIEW, PopupGameReviewController.Build) { IsPopup = true, Queue = (QueuedPageKind.Unsolicited, QueueOrder) });
    }
}

/// <summary>Adds the name of the text table for the rating popup.</summary>
public static class GuestBookTextExtensions
{
    extension(Texts)
    {
        public static string GuestBook => "GuestBookLocalization";
    }
}
