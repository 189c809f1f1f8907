namespace Vantor.UI;

/// <summary>
/// The animation that is shown when a rival kicks the player out: a boot flies from the rival's portrait towards the player and leaves a print.
/// </summary>
public class BotKickAnimation : Component
{
    const float RunUpSeconds = 0.45f, FlySeconds = 0.42f, ShakeSeconds = 0.55f, ExitSeconds = 0.3f, ShakeDistance = 44;

    public SceneObject kickPivot = null!, bootPrint = null!;

    /// <summary>The boot that flies towards the player.</summary>
    SceneObject Boot => kickPivot;

    /// <summary>Covers the screen during the animation, so that taps have no effect.</summary>
    public SceneObject tapBlocker = null!;
    public CanvasGroup printGroup = null!, whiteFlash = null!;
    public PlayerKickedView playerKickedView = null!;

    /// <summary>The part of the screen that shakes when a rival kicks the player out of the auction.</summary>
    public SceneObject shakenView = null!;

    /// <param name="startPosition">The position of the rival's portrait.</param>
    public IEnumerator TriggerAnimation(Vector3 startPosition)
    {
        // resets the countdown of the page that opens at the end
        playerKickedView.PreFill();

        // ExitAnimation allows taps again
        tapBlocker.SetActive(true);
        yield return FlyBootToPrint(startPosition);
        ShowPrint();
        yield return new WaitSeconds(ShakeSeconds);

        // opens the page on which the player can pay to return
        playerKickedView.Fill();
        AutoOpenedPopupTapBlocker.BlockTapsBriefly();
        playerKickedView.DoPageOpen();
    }

    /// <summary>Lets the boot take a run-up at the rival's portrait, and then fly towards the player until it fills the screen.</summary>
    IEnumerator FlyBootToPrint(Vector3 startPosition)
    {
        Boot.SetActive(true);
        Boot.Position = startPosition;
        Boot.LocalScale = new(0.2f);
        Boot.LocalEulerAngles = default;

        // the run-up: the boot grows and turns back
        HelperCore.TriggerAudio(AudioList.CHARACTER_SWIPE_VAR1);
        Boot.TweenRotation(Maths.AnglesToRotation(new(0, 0, 48)), RunUpSeconds, Ease.BackOut);
        yield return Boot.TweenScale(Vector3.One, RunUpSeconds, Ease.BackOut);

        // the flight: the boot turns forwards and becomes as large as the screen
        Boot.TweenRotation(Maths.AnglesToRotation(new(0, 0, -50)), FlySeconds, Ease.QuadIn);
        Boot.TweenScale(new(5), FlySeconds, Ease.QuadIn);
        yield return Boot.TweenPosition(bootPrint.Position, FlySeconds, Ease.QuadIn);
    }

    /// <summary>Replaces the boot by its print. The screen flashes white and shakes.</summary>
    void ShowPrint()
    {
        HelperCore.TriggerAudio(AudioList.AUCTION_POWER_UP_KICK);
        Boot.SetActive(false);

        bootPrint.SetActive(true);
        printGroup.Alpha = 1;
        bootPrint.LocalScale = new(1.25f);
        bootPrint.TweenScale(Vector3.One, ShakeSeconds, Ease.BackOut);

        whiteFlash.Alpha = 0.9f;
        whiteFlash.TweenAlpha(0, ShakeSeconds);
        shakenView.TweenPositionShake(ShakeSeconds, maxOffset: new(ShakeDistance, ShakeDistance, 0), joltsPerSecond: 20);
    }

    /// <summary>
    /// Ends the animation in which a rival kicks the player out: fades out the print that the boot has left on the screen, and continues the auction.
    /// </summary>
    public IEnumerator ExitAnimation()
    {
        yield return printGroup.TweenAlpha(0, ExitSeconds);
        bootPrint.SetActive(false);
        tapBlocker.SetActive(false);

        World.Scenes.Find<ClassicAuctionGameplayController>()?.CheckPageAndPopups();
    }
}
