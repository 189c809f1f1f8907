namespace Vantor.UI.Kit;

/// <summary>Creates switches and sliders.</summary>
public static class ToggleAndSliderFactory
{
    /// <summary>Creates an on/off switch with a label.</summary>
    public static Toggle AddToggle(this SceneObject parent, string label, bool isOn, Action<bool>? onChanged = null)
    {
        var row = parent.AddRow(null, Theme.SpacingS, name: label).CentreChildren();
        var track = row.AddChild("switch").SetSize(66, 36);
        var background = track.Add<BoxGraphic>();
        var knob = track.AddChild("knob");
        knob.Add<BoxGraphic>(shape => shape.Style = Theme.Knob);
        var toggle = track.Add<Toggle>(toggle =>
        {
            toggle.IsOn = isOn;
            toggle.StateChanged = state =>
            {
                background.Style = toggle.IsOn ? Theme.SwitchOn : Theme.SwitchOff;
                knob.Rect!.PlaceAtAnchor(new(toggle.IsOn ? 1 : 0, 0.5f), new(30), new(toggle.IsOn ? -3 : 3, 0));
            };
            if (onChanged is not null)
                toggle.Changed.Add(onChanged);
        });
        SceneObject check = Mark("check", 0), cross = Mark("cross", 1);
        track.Add<ToggleButtonUIBase>(switchButton =>
        {
            switchButton.toggle = toggle;
            switchButton.toggleOn = check;
            switchButton.toggleOff = cross;
        });
        row.AddText(label);
        return toggle;

        SceneObject Mark(string icon, float side) => track.AddIcon(icon).Object.PinAt(new(side, 0.5f), size: new(12), offset: new(side == 0 ? 13 : -13, 0));
    }

    public static Slider AddSlider(this SceneObject parent, float value, Action<float>? onChanged = null)
    {
        var area = parent.AddChild("slider").SetSize(height: 36);
        area.Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        var track = area.AddChild("track");
        track.Add<BoxGraphic>(shape => shape.Style = Theme.BarTrack);
        track.Rect!.AnchorMin = new(0, 0.5f);
        track.Rect.AnchorMax = new(1, 0.5f);
        track.Rect.SizeDelta = new(0, 14);
        var bar = track.AddChild("bar");
        bar.Rect!.FillParent();
        bar.Add<BoxGraphic>(shape => shape.Style = Theme.CreateBarFill(Theme.Blue, Theme.BlueBottom));
        var handle = area.AddChild("handle");
        handle.Rect!.SizeDelta = new(34);
        handle.Add<BoxGraphic>(shape => shape.Style = Theme.Knob);
        return area.Add<Slider>(slider =>
        {
            slider.FilledPart = bar.Rect;
            slider.Handle = handle.Rect;
            slider.Value = value;
            if (onChanged is not null)
                slider.ValueChanged.Add(onChanged);
        });
    }
}
