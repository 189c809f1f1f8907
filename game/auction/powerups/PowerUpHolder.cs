namespace Vantor.UI;

/// <summary>The edge at which helps spring up. While one is used, the colours fade and the music sinks.</summary>
public partial class PowerUpHolder : Component
{
    const float LowPitch = 0.6f;

    readonly Listeners listeners = new();

    public BaseTransition transition = null!;

    /// <summary>Lies over the finds while a help is used.</summary>
    public BaseTransition frost = null!;

    public int openedPowerUps { get; private set; }

    protected override void OnCreated() => listeners
        .Add<OnPowerUpPageChanged>(e =>
        {
            openedPowerUps += e.opened ? 1 : -1;
            transition.DoTween(openedPowerUps > 0);
        })
        .Add<OnPowerUpStarted>(_ =>
        {
            frost.DoTween(true);
            Send(new TriggerSetAudioParameters(AudioType.BGM, LowPitch));
        })
        .Add<OnPowerUpFinished>(_ =>
        {
            frost.DoTween(false);
            Send(new TriggerSetAudioParameters(AudioType.BGM));
        });

    protected override void OnDestroyed() => listeners.RemoveAll();
}
