namespace Vantor.UI;

/// <summary>The part of the screen for power-ups, which is visible while there is at least one.</summary>
public partial class PowerUpHolder : Component
{
    readonly Listeners listeners = new();

    public BaseTransition transition = null!;

    public int openedPowerUps { get; private set; }

    protected override void OnCreated() => listeners.Add<OnPowerUpPageChanged>(e =>
    {
        openedPowerUps += e.opened ? 1 : -1;
        transition.DoTween(openedPowerUps > 0);
    });

    protected override void OnDestroyed() => listeners.RemoveAll();
}
