namespace Vantor.UI;

/// <summary>Shows that the auction is paused while a power-up is used: colours fade, the music gets lower, and nothing can be tapped.</summary>
public sealed class AuctionFreezeEffect : Component
{
    const float FadeSeconds = 0.3f, Greyness = 0.9f, LowPitch = 0.6f;

    static readonly BoxStyle frostStyle = new() { FillColour = Colour.FromHex("8FA6CC38"), GradientBottomColour = Colour.FromHex("22355FA0") };

    readonly Listeners listeners = new();

    /// <summary>The cold tint that lies over the items during the pause.</summary>
    public BaseTransition frostOverlay = null!;

    /// <summary>Catches the taps that are meant for the auction.</summary>
    public SceneObject tapBlocker = null!;

    /// <summary>The pitch that the music gets back when the auction goes on.</summary>
    float usualPitch = AudioConstants.BASE_PITCH;
    bool isPaused;

    protected override void OnCreated() => listeners
        .Add<OnPowerUpStarted>(_ => SetPaused(true))
        .Add<OnPowerUpFinished>(_ => SetPaused(false))
        .Add<TriggerSetAudioParameters>(e =>
        {
            if (!isPaused && e.audioType == AudioType.BGM)
                usualPitch = e.pitch;
        });

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        if (isPaused)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerSetAudioParameters(AudioType.BGM));
    }

    void SetPaused(bool isOn)
    {
        isPaused = isOn;
        frostOverlay.DoTween(isOn);
        tapBlocker.SetActive(isOn);
        World.Tweens.Kill(this);
        this.TweenValue(static () => World.Current.RenderScene.Lighting.Greyness, isOn ? Greyness : 0,
            static greyness => World.Current.RenderScene.Lighting = World.Current.RenderScene.Lighting with { Greyness = greyness }, FadeSeconds);
        Send(new TriggerSetAudioParameters(AudioType.BGM, isOn ? LowPitch : usualPitch));
    }

    /// <param name="parent">The parent of everything that can't be tapped during the pause. Children that are added later can still be tapped.</param>
    public static AuctionFreezeEffect Build(SceneObject parent)
    {
        var frostOverlay = parent.AddChild("frost").FillParent();
        frostOverlay.AddBackground(frostStyle);
        frostOverlay.SetAsFirstSibling();
        var tapBlocker = parent.AddChild("shield").FillParent();
        tapBlocker.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        tapBlocker.SetActive(false);
        return parent.AddChild("freeze").Add<AuctionFreezeEffect>(effect =>
        {
            effect.frostOverlay = frostOverlay.AddFadeTransition();
            effect.tapBlocker = tapBlocker;
        });
    }
}
