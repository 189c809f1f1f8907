using System.Numerics;
using Engine;
using Vantor.UI.Kit;

namespace Vantor;

/// <summary>Keeps buttons on an arc before a building and a card over its roof, wherever the camera moves.</summary>
public sealed class BuildingRing : Component
{
    /// <summary>Units from the middle of the building to the middle of a button, and degrees from one button to the next.</summary>
    const float Radius = 168, Step = 42;

    /// <summary>What the ring needs of the screen below and beside the building's middle.</summary>
    const float RoomBelow = 250, RoomBeside = 190;

    public const float TopBar = 84;

    /// <summary>The ground below two buttons.</summary>
    public static readonly Vector2 PairSize = new(250, 134), PairPlace = new(0, -170);

    /// <summary>The height, as a share of the building's own, around which the buttons lie.</summary>
    const float Middle = 0.4f;

    public SceneObject buttons = null!, card = null!;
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
            offered[index].Rect!.AnchoredPosition = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Radius;
        }
        Place();
    }

    void Place()
    {
        if (building.OrNone()?.modelComponent.OrNone() is not { } model)
            return;
        var (place, screen, unit) = (model.buildingModel.Position, World.Ui.ScreenSize, Object.Parent!.WorldScale.X);
        var middle = World.Cameras.ToScreen(place + new Vector3(0, model.height * Middle, 0));
        var roof = World.Cameras.ToScreen(place + new Vector3(0, model.height, 0));
        var x = Math.Clamp(middle.X, RoomBeside * unit, screen.X - RoomBeside * unit);
        var y = Math.Clamp(middle.Y, RoomBelow * unit, screen.Y - RoomBelow * unit);
        buttons.Position = new(x, y, 0);
        card.Position = new(x, MathF.Min(MathF.Max(roof.Y, y) + Theme.Space * unit, screen.Y - (TopBar + card.Rect!.Size.Y) * unit), 0);
    }
}
