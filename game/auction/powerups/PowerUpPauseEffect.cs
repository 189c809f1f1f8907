namespace Vantor.UI;

/// <summary>Shows that the auction is paused while a power-up is used: colours fade, the music gets lower, and nothing can be tapped.</summary>
public sealed class PowerUpPauseEffect : Component
{
    const float Seconds = 0.3f, Greyness = 0.9f, LowPitch = 0.6f;

    static readonly BoxStyle frost = new() { Fill = Colour.FromHex("8FA6CC38"), FillBelow = Colour.FromHex("22355FA0") };

    readonly Listeners listeners = new();

    /// <summary>The cold tint that lies over the items during the pause.</summary>
    public BaseTransition frostOverlay = null!;

    /// <summary>Catches the taps that are meant for the auction.</summary>
    public SceneObject tapBlocker = null!;

    /// <summary>The pitch that the music gets back when the auction goes on.</summary>
    float pitch = AudioConstants.BASE_PITCH;
    bool isFrozen;

    protected override void OnCreated() => listeners
        .Add<OnPowerUpStarted>(_ => Freeze(true))
        .Add<OnPowerUpFinished>(_ => Freeze(false))
        .Add<TriggerSetAudioParameters>(e =>
        {
            if (!isFrozen && e.audioType == AudioType.BGM)
                pitch = e.pitch;
        });

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        if (isFrozen)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerSetAudioParameters(AudioType.BGM));
    }

    void Freeze(bool isOn)
    {
        isFrozen = isOn;
        frostOverlay.DoTween(isOn);
        tapBlocker.SetActive(isOn);
        World.Tweens.Kill(this);
        this.TweenValue(static () => World.Current.Stage.Lighting.Greyness, isOn ? Greyness : 0,
            static greyness => World.Current.Stage.Lighting = World.Current.Stage.Lighting with { Greyness = greyness }, Seconds);
        Send(new TriggerSetAudioParameters(AudioType.BGM, isOn ? LowPitch : pitch));
    }

    /// <param name="parent">The parent of everything that can't be tapped during the pause. Children that are added later can still be tapped.</param>
    public static PowerUpPauseEffect Build(SceneObject parent)
    {
        var frostOverlay = parent.Child("frost").FillParent();
        frostOverlay.AddBackground(frost);
        frostOverlay.SetAsFirstSibling();
        var tapBlocker = parent.Child("shield").FillParent();
        tapBlocker.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        tapBlocker.SetActive(false);
        return parent.Child("freeze").Add<PowerUpPauseEffect>(effect =>
        {
            effect.frostOverlay = frostOverlay.AddFadeTransition();
            effect.tapBlocker = tapBlocker;
        });
    }
}
