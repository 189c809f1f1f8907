namespace Vantor;

/// <summary>A panel that is shown over a building for a short time. The next tap closes it earlier.</summary>
public class UIBaseFloatingBuilding : Component
{
    public BaseTransition floatingTransition = null!;
    public BuildingView buildingView = null!;

    /// <summary>The seconds for which the panel ignores taps after it has opened.</summary>
    public float timeCanClose = 0.3f;

    /// <summary>The seconds until the panel closes by itself. They begin when <see cref="timeCanClose"/> has passed.</summary>
    public float timeAutoClose = 1.5f;

    readonly Listeners listeners = new();
    Routine? closeRoutine;

    public bool canClose { get; private set; }

    protected override void OnEnabled() => listeners.Add<OnTap>(_ => CloseAfterTap());

    protected override void OnDisabled() => listeners.RemoveAll();

    void CloseAfterTap()
    {
        if (!canClose || !floatingTransition.hasEntered)
            return;

        CancelAutomaticClose();
        Close();
    }

    /// <summary>Opens the panel above the building. It closes again after some seconds.</summary>
    public virtual void OpenFloating()
    {
        var isAlreadyOpen = floatingTransition.hasEntered;
        if (isAlreadyOpen)
            return;

        floatingTransition.Show();
        CancelAutomaticClose();
        closeRoutine = StartRoutine(CloseAfterDelay());
    }

    IEnumerator CloseAfterDelay()
    {
        yield return new WaitSeconds(timeCanClose);
        canClose = true;
        yield return new WaitSeconds(timeAutoClose);
        Close();
    }

    public void CancelAutomaticClose() => closeRoutine?.Stop();

    public virtual void Close()
    {
        floatingTransition.Hide();
        canClose = false;
    }
}
