namespace Vantor;

/// <summary>The sign over a monument, with the number of its placed items.</summary>
public class UIStatueBuildingView : UIBuildingView
{
    const float Width = 150;

    FillBar? bar;
    SceneObject? canvas;
    bool isWanted, isOn;

    /// <summary>Shows how many items the player has placed. The bar is hidden before the first item and after the last one.</summary>
    public void ShowProgress(int placedItems, int slotCount)
    {
        isWanted = placedItems >= 1 && placedItems < slotCount;
        if (isWanted)
        {
            Build();
            bar!.SetText($"{placedItems}/{slotCount}");
            bar.SetTargetFillValue((float)placedItems / slotCount);
        }
        Show();
    }

    public void HideProgress()
    {
        isWanted = false;
        Show();
    }

    void Build()
    {
        if (bar is not null)
            return;
        canvas = FloatingSigns.AddSign(Object, buildingView.modelComponent.OrNull()?.height ?? 8);
        var pill = canvas.Child("progress").PinAt(new(0.5f, 0), new(Width, 30));
        pill.AddBackground(Theme.Pill);
        bar = pill.AnimatedBar(Theme.Orange, Theme.OrangeBelow, 22, Width - 8, isOnDarkBackground: true);
        bar.Object.PinAt(new(0.5f), new(Width - 8, 22));
        bar.text = pill.Text("", Theme.TextOnGlass with { Size = 16 });
        bar.text.Object.FillParent();
    }

    void Show()
    {
        if (canvas is null)
            return;
        canvas.SetActive(isOn && isWanted);
        if (canvas.ActiveSelf && buildingView.modelComponent.OrNull() is { } model)
            FloatingSigns.SetHeight(canvas, model.height);
    }

    protected override void SetState()
    {
        isOn = true;
        Show();
    }

    protected override void EndState()
    {
        isOn = false;
        Show();
    }

    protected override void UpdateView() { }
}
