namespace Vantor;

/// <summary>The town's guest book, in which the player is asked to write once he has come some way.</summary>
public sealed class GuestBookFeature : IFeature
{
    const int AfterBob = 85;

    public void AddTo(World world)
    {
        CitySystems.Add<GameReviewController>(world);
        ScenePages.Add(world, new(GameReviewController.IN_GAME_REVIEW, PopupGameReviewController.Build) { IsPopup = true, Queue = (QueueKind.Unasked, AfterBob) });
    }
}

public static class GuestBookTexts
{
    extension(Texts)
    {
        public static string GuestBook => "GuestBookLocalization";
    }
}
