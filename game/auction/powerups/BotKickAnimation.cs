namespace Vantor.UI;

/// <summary>
/// The animation that is shown when a rival kicks the player out: a boot flies from the rival's portrait towards the player and leaves a print.
/// </summary>
public class BotKickAnimation : Component
{
    const float RunUpSeconds = 0.45f, FlySeconds = 0.42f, JoltSeconds = 0.55f, ExitSeconds = 0.3f, Jolt = 44;

    public SceneObject kickPivot = null!, print = null!;

    /// <summary>Covers the screen during the animation, so that taps have no effect.</summary>
    public SceneObject tapBlocker = null!;
    public CanvasGroup printGroup = null!, flash = null!;
    public PlayerKickedView playerKickedView = null!;

    /// <summary>The part of the screen that shakes when the boot hits.</summary>
    public SceneObject shakenView = null!;

    /// <param name="startPosition">The position of the rival's portrait.</param>
    public IEnumerator TriggerAnimation(Vector3 startPosition)
    {
        playerKickedView.PreFill();
        tapBlocker.SetActive(true);
        kickPivot.SetActive(true);
        kickPivot.Position = startPosition;
        kickPivot.LocalScale = new(0.2f);
        kickPivot.LocalAngles = default;
        HelperCore.TriggerAudio(AudioList.CHARACTER_SWIPE_VAR1);
        kickPivot.TweenRotation(Maths.FromAngles(new(0, 0, 48)), RunUpSeconds, Ease.BackOut);
        yield return kickPivot.TweenScale(Vector3.One, RunUpSeconds, Ease.BackOut);
        kickPivot.TweenRotation(Maths.FromAngles(new(0, 0, -50)), FlySeconds, Ease.QuadIn);
        kickPivot.TweenScale(new(5), FlySeconds, Ease.QuadIn);
        yield return kickPivot.TweenPosition(print.Position, FlySeconds, Ease.QuadIn);

        HelperCore.TriggerAudio(AudioList.AUCTION_POWER_UP_KICK);
        kickPivot.SetActive(false);
        print.SetActive(true);
        printGroup.Alpha = 1;
        print.LocalScale = new(1.25f);
        print.TweenScale(Vector3.One, JoltSeconds, Ease.BackOut);
        flash.Alpha = 0.9f;
        flash.TweenAlpha(0, JoltSeconds);
        shakenView.TweenShake(JoltSeconds, new(Jolt, Jolt, 0), 20);
        yield return new WaitSeconds(JoltSeconds);
        playerKickedView.Fill();
        AutomaticPopupGuard.BlockTaps().Forget();
        playerKickedView.DoPageOpen();
    }

    /// <summary>Fades out the boot's print and continues the auction.</summary>
    public IEnumerator ExitAnimation()
    {
        yield return printGroup.TweenAlpha(0, ExitSeconds);
        print.SetActive(false);
        tapBlocker.SetActive(false);
        World.Scenes.Find<ClassicAuctionGameplayController>()?.CheckPageAndPopups();
    }
}
