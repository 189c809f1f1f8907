namespace Vantor;

/// <summary>Keeps buttons on an arc before a building and a card over its roof, wherever the camera moves.</summary>
public sealed class BuildingRing : Component
{
    /// <summary>The arc's radius, and the degrees from one button to the next.</summary>
    const float Radius = 168, Step = 42;

    /// <summary>From the building's lowest corner to the middle of the lowest button, and what the ring needs below and beside that.</summary>
    const float Drop = 34, RoomBelow = 90, RoomBeside = 190;

    public const float TopBar = 84;

    /// <summary>Between two buttons, from their middle down to that of their ground, and the least ground below a single one.</summary>
    const float PairReach = 120, BelowDiscs = 13, LeastGround = 166;

    /// <summary>The ground below two buttons.</summary>
    public static readonly Vector2 PairSize = new(250, 134), PairPlace = new(0, -2);

    public SceneObject buttons = null!, card = null!;

    /// <summary>Lies below whatever the ring offers but the usual pair, which has a ground of its own.</summary>
    public SceneObject ground = null!;
    public SceneObject[] slots = [];

    BuildingView? building;

    protected override void OnEnabled() => World.StepEnds += Place;

    protected override void OnDisabled() => World.StepEnds -= Place;

    /// <summary>Spreads the buttons that are offered, and goes to the building.</summary>
    public void Surround(BuildingView building)
    {
        this.building = building;
        var offered = slots.Where(static slot => slot.ActiveSelf).ToArray();
        for (var index = 0; index < offered.Length; index++)
        {
            var angle = (270 + (index - (offered.Length - 1) / 2f) * Step) * MathF.PI / 180;
            offered[index].Rect!.AnchoredPosition = new Vector2(MathF.Cos(angle), MathF.Sin(angle) + 1) * Radius;
        }
        var (left, top) = offered.Length == 0 ? default : (offered[0].Rect!.AnchoredPosition.X, offered[0].Rect!.AnchoredPosition.Y);
        var lowest = offered.Length == 0 ? 0 : offered.Min(static slot => slot.Rect!.AnchoredPosition.Y);
        ground.Rect!.At(new(0.5f), new(MathF.Max(LeastGround, PairSize.X - PairReach - 2 * left), PairSize.Y + top - lowest), new(0, (top + lowest) / 2 - BelowDiscs));
        Place();
    }

    void Place()
    {
        if (building.OrNone()?.modelComponent.OrNone() is not { mainCollider: { } box } model || World.Cameras.ToScreen(box.Bounds) is not { } seen)
            return;
        var (screen, unit) = (World.Ui.ScreenSize, Object.Parent!.WorldScale.X);
        var roof = World.Cameras.ToScreen(model.buildingModel.Position + new Vector3(0, model.height, 0));
        var x = Math.Clamp(roof.X, RoomBeside * unit, screen.X - RoomBeside * unit);
        buttons.Position = new(x, Math.Clamp(seen.Min.Y - Drop * unit, RoomBelow * unit, screen.Y / 2), 0);
        card.Position = new(x, Math.Clamp(roof.Y + Theme.Space * unit, screen.Y / 2, screen.Y - (TopBar + card.Rect!.Size.Y) * unit), 0);
    }
}
