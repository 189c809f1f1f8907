namespace Vantor.UI;

/// <summary>The part of the screen that holds the power-ups. It is visible while at least one power-up is shown.</summary>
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
