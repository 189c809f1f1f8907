namespace Vantor.UI.Kit;

/// <summary>Creates switches and sliders.</summary>
public static class ToggleAndSliderFactory
{
    /// <summary>Creates an on/off switch with a label.</summary>
    /// <param name="onChanged">Called with true when the switch is turned on, and with false when it is turned off.</param>
    public static Toggle AddToggle(this SceneObject parent, string label, bool isOn, Action<bool>? onChanged = null)
    {
        var row = parent.AddRow(spacing: Theme.SpacingS, name: label).CentreChildrenVertically();
        var toggle = AddSwitch(row, isOn, onChanged);
        AddSymbols(toggle);
        row.AddText(label);
        return toggle;
    }

    /// <summary>Adds a track with a knob that lies at its right end while the switch is on, and at its left end while it is off.</summary>
    static Toggle AddSwitch(SceneObject row, bool isOn, Action<bool>? onChanged)
    {
        var track = row.AddChild("switch").SetSize(66, 36);
        var background = track.Add<BoxGraphic>();
        var knob = track.AddChild("knob");
        knob.Add<BoxGraphic>(static shape => shape.Style = Theme.Knob);

        return track.Add<Toggle>(toggle =>
        {
            toggle.IsOn = isOn;
            toggle.StateChanged = _ => ShowPosition(toggle.IsOn);
            if (onChanged is not null)
                toggle.Changed.Add(onChanged);
        });

        void ShowPosition(bool isSwitchedOn)
        {
            background.Style = isSwitchedOn ? Theme.SwitchOn : Theme.SwitchOff;
            if (isSwitchedOn)
                knob.Rect!.PlaceAtAnchor(Anchor.Right, size: new(30), offset: new(-3, 0));
            else
                knob.Rect!.PlaceAtAnchor(Anchor.Left, size: new(30), offset: new(3, 0));
        }
    }

    /// <summary>Adds a check mark, which is visible while the switch is on, and a cross, which is visible while it is off.</summary>
    static void AddSymbols(Toggle toggle)
    {
        // each symbol lies at the end of the track that the knob leaves free
        var track = toggle.Object;
        var check = track.AddIcon("check").Object.PinAt(Anchor.Left, size: new(12), offset: new(13, 0));
        var cross = track.AddIcon("cross").Object.PinAt(Anchor.Right, size: new(12), offset: new(-13, 0));
        track.Add<ToggleButtonUIBase>(switchButton =>
        {
            switchButton.toggle = toggle;
            switchButton.toggleOn = check;
            switchButton.toggleOff = cross;
        });
    }

    /// <summary>Creates a slider for values from 0 to 1.</summary>
    public static Slider AddSlider(this SceneObject parent, float value, Action<float>? onChanged = null)
    {
        // the touch area is taller than the visible track
        var touchArea = parent.AddChild("slider").SetSize(height: 36);
        touchArea.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });

        var track = touchArea.AddChild("track");
        track.Add<BoxGraphic>(static shape => shape.Style = Theme.BarTrack);
        track.Rect!.AnchorMin = Anchor.Left;
        track.Rect.AnchorMax = Anchor.Right;
        track.Rect.SizeDelta = new(0, 14);

        var filledPart = track.AddChild("bar");
        filledPart.Rect!.FillParent();
        filledPart.Add<BoxGraphic>(static shape => shape.Style = Theme.CreateBarFill(Theme.Blue, Theme.BlueBottom));

        var handle = touchArea.AddChild("handle");
        handle.Rect!.SizeDelta = new(34);
        handle.Add<BoxGraphic>(static shape => shape.Style = Theme.Knob);

        return touchArea.Add<Slider>(slider =>
        {
            slider.FilledPart = filledPart.Rect;
            slider.Handle = handle.Rect;
            slider.Value = value;

            // added last, so that the value at the start doesn't call it
            if (onChanged is not null)
                slider.ValueChanged.Add(onChanged);
        });
    }
}
