namespace Vantor.UI;

/// <summary>A window that opens by itself takes no tap at first: that was meant for what stood there before. And it makes way, so that no price comes to lie where the player has just tapped.</summary>
public static class FirstGlance
{
    const float Seconds = 0.5f, SecondsToRead = 1.5f;

    /// <param name="isOpen">Whether there is a window at all: one that has nothing to show closes at once, and then nobody is held up.</param>
    /// <returns>Where the player has tapped meanwhile.</returns>
    public static async Task<Vector2?> Guard(Func<bool>? isOpen = null)
    {
        Vector2? tapped = null;
        Outside.Rest(World.Current, SecondsToRead);
        for (var shield = TapShield.Over(new(Vector2.Zero, World.Current.Ui.ScreenSize), Seconds); !shield.IsDestroyed;)
        {
            // some windows are built, or filled, only now
            Sidestep.From(World.Current.Input.Pointer);
            await Wait.NextFrame();
            if (World.Current.Input.Touches is [{ State: TouchState.Began } touch])
                tapped = touch.Position;
            if (isOpen?.Invoke() == false)
                shield.Destroy();
        }
        return tapped;
    }
}

/// <summary>Holds a window beside its usual place for as long as it is open.</summary>
sealed class Sidestep : Component
{
    const float Step = 8, Farthest = 160, Edge = 6;

    /// <summary>From the finger to where a price may stand: half a large button.</summary>
    static readonly Vector2 button = new(150, 34);

    /// <summary>Down before up: the finger then rests on the window, and not on the ground around it, where a tap closes it.</summary>
    static readonly Vector2[] ways = [-Vector2.UnitY, Vector2.UnitY, -Vector2.UnitX, Vector2.UnitX];

    Vector2 way;

    /// <summary>Moves the window below a finger as little as it takes, and never out of the picture.</summary>
    public static void From(Vector2 finger)
    {
        if (PanelAt(finger) is not { } panel)
            return;
        // it still grows
        var scale = panel.LocalScale;
        panel.LocalScale = Vector3.One;
        var unit = panel.Rect!.World.Height / panel.Rect.Height;
        var (place, near) = (panel.Rect.World, new Box2(finger, finger).Grow(button * unit));
        var prices = panel.GetAllInBranch<Component>().FindAll(static one => one is CostButtonUI or IAPButton or BuyButtonStore).ConvertAll(static price => price.Rect.World);
        panel.LocalScale = scale;
        if (!prices.Exists(price => price.Overlaps(near)))
            return;
        var picture = new Box2(Vector2.Zero, panel.World.Ui.ScreenSize).Grow(-Edge * unit);
        for (var distance = Step; distance <= Farthest; distance += Step)
            foreach (var one in ways)
                if (one * distance * unit is var move && picture.Contains(place.Min + move) && picture.Contains(place.Max + move) && !prices.Exists(price => new Box2(price.Min + move, price.Max + move).Overlaps(near)))
                {
                    (panel.Get<Sidestep>() ?? panel.Add<Sidestep>()).Move(one * distance);
                    return;
                }
    }

    static SceneObject? PanelAt(Vector2 point)
    {
        var below = new List<SceneObject>();
        World.Current.Ui.Pointers.RaycastAll(point, below);
        // behind its veil lies what was open before
        foreach (var one in below.TakeWhile(static one => one.Name != "veil"))
            for (var at = one; at is not null; at = at.Parent)
                if (at.Name == "panel")
                    return at;
        return null;
    }

    void Move(Vector2 by)
    {
        way += by;
        Rect.AnchoredPosition += by;
    }

    protected override void OnDisabled()
    {
        Rect.AnchoredPosition -= way;
        way = Vector2.Zero;
    }
}
