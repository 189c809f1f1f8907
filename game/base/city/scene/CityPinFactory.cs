namespace Vantor;

/// <summary>Creates the round pins with icons that float above buildings and other objects in the city.</summary>
public static class CityPinFactory
{
    /// <summary>Adds a pin with an icon to a floating sign. The player can tap the pin if there is an action.</summary>
    public static SceneObject AddPin(SceneObject parent, string icon, ButtonStyle style, Action? action = null, float size = 50)
    {
        var (pin, disc) = AddEmptyPin(parent, icon, style, action, size);
        disc.AddIcon(icon).Object.PinAt(Anchor.Centre, size: new(size * 0.56f), offset: new(0, 1.5f));
        return pin;
    }

    /// <summary>Adds a pin with the portrait of a character to a floating sign. The caller chooses the character afterwards.</summary>
    public static (SceneObject Pin, UICharacter Face) AddPortraitPin(SceneObject parent, Action action, float size)
    {
        var (pin, disc) = AddEmptyPin(parent, "person", ButtonStyle.Secondary, action, size);
        var face = disc.AddCharacter(CharacterType.NONE, size: size * 0.84f);
        face.onAwake = false;
        face.PinAt(Anchor.Centre, size: new(size * 0.84f), offset: new(0, 1.5f));
        return (pin, face);
    }

    /// <summary>Adds a pin that consists of a coloured disc and a small tip below it. The caller adds the icon or portrait to the disc.</summary>
    static (SceneObject Pin, SceneObject Disc) AddEmptyPin(SceneObject parent, string name, ButtonStyle style, Action? action, float size)
    {
        const float spaceBelowDisc = 8;
        var pin = parent.AddChild(name).PinAt(Anchor.Bottom, size: new(size, size + spaceBelowDisc));
        var (box, _) = Theme.GetButtonStyle(style);
        AddTip(pin, box.EdgeColour);

        var disc = pin.AddChild("disc").PinAt(Anchor.Top, size: new(size));
        var background = disc.Add<BoxGraphic>(shape =>
            shape.Style = box with { CornerRadius = size / 2, EdgeHeight = 4, BorderWidth = 2.5f, BorderColour = Colour.White, ShadowWidth = 7 });
        if (action is null)
            background.CatchesTouches = false;
        else
            disc.RunOnTap(action);
        return (pin, disc);
    }

    static void AddTip(SceneObject pin, Colour colour)
    {
        // the tip is the lower corner of a square that stands on one corner. The pin's disc covers the rest of the square
        var tip = pin.AddChild("tip").PinAt(Anchor.Bottom, size: new(15), offset: new(0, 3));
        tip.LocalEulerAngles = new(0, 0, 45);
        tip.AddBackground(new BoxStyle { FillColour = colour, CornerRadius = 3 });
    }

    /// <summary>Adds an icon to a floating sign, without the coloured disc that pins have behind their icon.</summary>
    public static SceneObject AddIconWithoutPin(SceneObject parent, string icon, Action action, float size = 50)
    {
        var tapArea = parent.AddChild(icon).PinAt(Anchor.Bottom, size: new(size));
        // an invisible area that is larger than the icon, so that the player can tap it easily
        tapArea.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        tapArea.RunOnTap(action);
        tapArea.AddIcon(icon).PinAt(Anchor.Centre, size: new(size * 0.84f));
        return tapArea;
    }

    /// <summary>Runs an action when the player taps this part of a floating sign. Ignores the tap while the city accepts none.</summary>
    public static void RunOnTap(this SceneObject part, Action action)
    {
        var button = part.Add<Button>().ScaleWhenTouched();
        button.Clicked.Add(HandleTap);

        // while a page opens or closes, the tap waits
        void HandleTap() => InputManager.Instance.RunTapWhenPageIsReady(RunIfCityAcceptsTaps, isTargetReachable: CanButtonBeTapped);

        void RunIfCityAcceptsTaps()
        {
            if (CitySelectSystem.AcceptsTaps)
                action();
        }

        // false if something covers the button after the page has opened
        bool CanButtonBeTapped() => button.IsInteractableInHierarchy && button.CanBeTapped;
    }

    /// <summary>Adds a small dark pin to a floating sign. It attracts less attention than other pins.</summary>
    public static SceneObject AddSmallDarkPin(SceneObject parent, string icon, Action action, float size = 32)
    {
        var pin = parent.AddChild(icon).PinAt(Anchor.Bottom, size: new(size));
        pin.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        pin.RunOnTap(action);
        pin.AddIcon(icon).PinAt(Anchor.Centre, size: new(size * 0.5f));
        return pin;
    }
}
