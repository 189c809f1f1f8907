namespace Vantor;

/// <summary>The sign over a monument. It shows how many of the monument's items the player has placed there.</summary>
public class UIStatueBuildingView : UIBuildingView
{
    const float PillWidth = 150, BarWidth = PillWidth - 8;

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

        var pill = SignCanvas.AddChild("progress").PinAt(Anchor.Bottom, size: new(PillWidth, 30));
        pill.AddBackground(Theme.Pill);
        progressBar = pill.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 22, BarWidth, isOnDarkBackground: true);
        progressBar.PinAt(Anchor.Centre, size: new(BarWidth, 22));

        progressBar.text = pill.AddEmptyText(Theme.CreateTextOnColour(16, Theme.OrangeEdge) with { Wraps = false });
        progressBar.text.FillParent();
    }

    void UpdateVisibility() => ShowSign(hasProgress);

    protected override void SetState() => UpdateVisibility();

    protected override void UpdateView() { }
}
