namespace Vantor.UI;

/// <summary>Shows that the auction is paused while a power-up is used: the colours fade, the pitch of the music drops, and nothing can be tapped.</summary>
public sealed class AuctionFreezeEffect : Component
{
    const float FadeSeconds = 0.3f, Greyness = 0.9f, LowPitch = 0.6f;

    static readonly BoxStyle frostStyle = new() { FillColour = Colour.FromHex("8FA6CC38"), GradientBottomColour = Colour.FromHex("22355FA0") };

    readonly Listeners listeners = new();

    /// <summary>The cold tint over the items while a power-up pauses the auction.</summary>
    public BaseTransition frostOverlay = null!;

    /// <summary>Covers the auction while a power-up pauses it, so that taps have no effect.</summary>
    public SceneObject tapBlocker = null!;

    /// <summary>The pitch and the loudness that the music has while the auction isn't paused. They can change during the auction.</summary>
    float usualPitch = AudioConstants.BASE_PITCH, usualLoudness = 1;
    bool isPaused;

    protected override void OnCreated() => listeners
        .Add<OnPowerUpStarted>(_ => SetPaused(true))
        .Add<OnPowerUpFinished>(_ => SetPaused(false))
        .Add<TriggerSetAudioParameters>(e =>
        {
            // remembers what others set, but not the low pitch that this effect sets during a pause
            if (isPaused || e.audioType != AudioType.BGM)
                return;

            usualPitch = e.pitch;
            usualLoudness = e.loudness;
        });

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();

        // gives the world its colours and the music its normal pitch again if the auction ends during a pause
        World.RenderScene.Greyness = 0;
        if (isPaused)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerSetAudioParameters(AudioType.BGM));
    }

    void SetPaused(bool isPaused)
    {
        this.isPaused = isPaused;
        frostOverlay.DoTween(isPaused);
        tapBlocker.SetActive(isPaused);
        FadeColoursTo(greyness: isPaused ? Greyness : 0);
        Send(isPaused
            ? new TriggerSetAudioParameters(AudioType.BGM, LowPitch)
            : new TriggerSetAudioParameters(AudioType.BGM, usualPitch, usualLoudness));
    }

    /// <summary>Fades the colours of the 3D scene. Without greyness they are as usual; at a greyness of 1, the scene is black and white.</summary>
    void FadeColoursTo(float greyness)
    {
        World.Tweens.Kill(this);
        this.TweenValue(() => World.RenderScene.Greyness, greyness, value => World.RenderScene.Greyness = value, FadeSeconds);
    }

    /// <summary>
    /// Adds the effect to the screen of an auction. Must be called before the power-ups are built: their pages are then in front of the invisible tap blocker,
    /// and react to taps during the pause.
    /// </summary>
    public static AuctionFreezeEffect Build(SceneObject screen)
    {
        // the tint lies behind the other parts of the screen, so that it only covers the 3D scene
        var frostOverlay = screen.AddChild("frost").FillParent();
        frostOverlay.AddBackground(frostStyle);
        frostOverlay.SetAsFirstSibling();

        // an invisible object that catches the taps on everything behind it
        var tapBlocker = screen.AddChild("shield").FillParent();
        tapBlocker.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        tapBlocker.SetActive(false);

        return screen.AddChild("freeze").Add<AuctionFreezeEffect>(effect =>
        {
            effect.frostOverlay = frostOverlay.AddFadeTransition();
            effect.tapBlocker = tapBlocker;
        });
    }
}
