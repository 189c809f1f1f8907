namespace Vantor.UI;

/// <summary>Takes away what must not be seen while a help has the stage.</summary>
public class HideOnPowerUp : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners
        .Add<OnPowerUpStarted>(_ => Object.SetActive(false))
        .Add<OnPowerUpFinished>(_ => Object.SetActive(true));

    protected override void OnDestroyed() => listeners.RemoveAll();
}
