namespace Vantor;

/// <summary>Builds the round pins with icons that float above objects of the city.</summary>
public static class CityPins
{
    /// <summary>Adds a pin to a sign. If there is an action, the pin can be tapped.</summary>
    public static SceneObject Build(SceneObject sign, string icon, Style style, Action? action = null, float size = 50) =>
        Build(sign, icon, style, action, size, disc => disc.Icon(icon).Object.Pinned(new(0.5f), new(size * 0.56f), new(0, 1.5f)));

    /// <summary>Adds a pin with a character's portrait. The caller chooses the character afterwards.</summary>
    public static (SceneObject Pin, UICharacter Face) BuildPerson(SceneObject sign, Action action, float size)
    {
        UICharacter face = null!;
        var pin = Build(sign, "person", Style.Quiet, action, size, disc =>
        {
            face = disc.Person(CharacterType.NONE, size: size * 0.84f);
            face.onAwake = false;
            face.Object.Pinned(new(0.5f), new(size * 0.84f), new(0, 1.5f));
        });
        return (pin, face);
    }

    static SceneObject Build(SceneObject sign, string name, Style style, Action? action, float size, Action<SceneObject> fill)
    {
        var pin = sign.Child(name).Pinned(new(0.5f, 0), new(size, size + 8));
        var (box, _) = Theme.ButtonOf(style);
        var tip = pin.Child("tip").Pinned(new(0.5f, 0), new(15), new(0, 3));
        tip.LocalAngles = new(0, 0, 45);
        tip.Painted(new BoxStyle { Fill = box.EdgeColour, Radius = 3 });
        var disc = pin.Child("disc").Pinned(new(0.5f, 1), new(size));
        var face = disc.Add<Shape>(shape => shape.Style = box with { Radius = size / 2, Edge = 4, Border = 2.5f, BorderColour = Colour.White, Shadow = 7 });
        fill(disc);
        if (action is null)
            face.RaycastTarget = false;
        else
            disc.Opens(action);
        return pin;
    }

    /// <summary>Adds an icon without a pin around it.</summary>
    public static SceneObject BuildBare(SceneObject sign, string icon, Action action, float size = 50)
    {
        var pin = sign.Child(icon).Pinned(new(0.5f, 0), new(size));
        // the tap area is larger than the icon
        pin.Add<Shape>(static shape => shape.Style = Theme.Bare);
        pin.Opens(action);
        pin.Icon(icon).Object.Pinned(new(0.5f), new(size * 0.84f));
        return pin;
    }

    /// <summary>Runs an action when a part of a sign is tapped, unless the city ignores taps at the moment.</summary>
    public static void Opens(this SceneObject part, Action action) => part.Add<Button>(button => button.Clicked.Add(() => InputManager.Instance.Tap(() =>
    {
        if (CitySelectSystem.AcceptsTaps)
            action();
    }, () => button is { CanBeUsed: true, IsWithinReach: true }))).Springy();

    /// <summary>Adds a small dark pin that informs the player, but doesn't ask for an action.</summary>
    public static SceneObject BuildQuiet(SceneObject sign, string icon, Action action, float size = 32)
    {
        var pin = sign.Child(icon).Pinned(new(0.5f, 0), new(size));
        pin.Add<Shape>(static shape => shape.Style = Theme.Pill);
        pin.Opens(action);
        pin.Icon(icon).Object.Pinned(new(0.5f), new(size * 0.5f));
        return pin;
    }
}
