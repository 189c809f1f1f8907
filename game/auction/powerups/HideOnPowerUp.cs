namespace Vantor.UI;

/// <summary>Hides its object while a power-up is used.</summary>
public class HideOnPowerUp : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners
        .Add<OnPowerUpStarted>(_ => Object.SetActive(false))
        .Add<OnPowerUpFinished>(_ => Object.SetActive(true));

    protected override void OnDestroyed() => listeners.RemoveAll();
}
