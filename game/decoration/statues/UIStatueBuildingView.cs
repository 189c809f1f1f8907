namespace Vantor;

/// <summary>The sign over a monument. It shows how many of the monument's items the player has placed there.</summary>
public class UIStatueBuildingView : UIBuildingView
{
    const float PillWidth = 210, PillHeight = 42, BarWidth = PillWidth - 10, BarHeight = PillHeight - 10;

    FillBar? progressBar;
    bool hasProgress;

    /// <summary>Shows how many items the player has placed. The bar is hidden before the first item and after the last one.</summary>
    public void ShowProgress(int placedItems, int slotCount)
    {
        hasProgress = placedItems >= 1 && placedItems < slotCount;
        if (hasProgress)
        {
            BuildProgressBar();
            progressBar!.SetText($"{placedItems}/{slotCount}");
            progressBar.SetTargetFillValue((float)placedItems / slotCount);
        }

        UpdateVisibility();
    }

    public void HideProgress()
    {
        hasProgress = false;
        UpdateVisibility();
    }

    /// <summary>Builds the progress bar when it is needed for the first time.</summary>
    void BuildProgressBar()
    {
        if (progressBar is not null)
            return;

        var pill = SignCanvas.AddChild("progress").PinAt(Anchor.Bottom, size: new(PillWidth, PillHeight));
        pill.AddBackground(Theme.Pill);
        progressBar = pill.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, BarHeight, BarWidth, isOnDarkBackground: true);
        progressBar.PinAt(Anchor.Centre, size: new(BarWidth, BarHeight));

        progressBar.text = pill.AddEmptyText(Theme.CreateTextOnColour(23, Theme.OrangeEdge) with { Wraps = false });
        progressBar.text.FillParent();
    }

    void UpdateVisibility() => ShowSign(hasProgress);

    protected override void SetState() => UpdateVisibility();

    protected override void UpdateView() { }
}
