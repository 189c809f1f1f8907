using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>The bus that drives over the closed gate while the city of another player, or the player's own one, is loading.</summary>
sealed class VisitBusAnimation : Component
{
    /// <summary>Seconds in which the bus crosses the screen. Usually, the city is loaded shortly afterwards.</summary>
    const float CrossingSeconds = 2.3f;

    const float BusSize = 180;

    /// <summary>The height of the bus above the lower edge of the screen, in units.</summary>
    const float BusHeight = 4;

    /// <summary>The width of the road at the lower edge of the screen, as a fraction of the screen's height.</summary>
    const float RoadWidth = 0.05f;

    /// <summary>Seconds after which the gate is open, and no longer visible.</summary>
    const float GateOpeningSeconds = 0.6f;

    /// <summary>Whether the bus brings the player home. It then drives to the right, and otherwise to the left.</summary>
    bool drivesHome;

    SceneObject bus = null!;

    /// <summary>The time since the bus began to cross the screen.</summary>
    float seconds;

    bool isGateOpening;

    /// <summary>Lets the bus drive over the gate from now on. Returns null if there is no gate.</summary>
    public static VisitBusAnimation? Show(bool drivesHome)
    {
        var gate = World.Current.Scenes.Find<UILoadingScreen>()?.dictionaryLoadingScreen[LoadingScreenType.GATE_TRANSITION].baseTransition;
        var door = gate?.Object.Find("door");
        return door?.AddChild("bus").FillParent().Add<VisitBusAnimation>(animation => animation.drivesHome = drivesHome);
    }

    protected override void OnCreated()
    {
        AddRoad();

        // the picture shows a bus that drives to the left
        var picture = Object.AddPicture(Icons.GetModelPicture("bus_city"), BusSize);
        picture.PinAt(Anchor.BottomLeft, size: new(BusSize));
        picture.Rect.Pivot = new(0.5f, 0);
        bus = picture.Object;
        bus.LocalScale = new(drivesHome ? -1 : 1, 1, 1);
        bus.Add<CachedUiLayer>();
        MoveBus();
    }

    void AddRoad()
    {
        var road = AddStrip(Object, "road", Colour.FromHex("5B6472"), left: 0, right: 1, bottom: 0, top: RoadWidth);

        // the gate isn't painted again while the bus moves
        road.Add<CachedUiLayer>();

        const int dashCount = 9;
        const float dashLength = 0.5f;
        for (var index = 0; index < dashCount; index++)
        {
            var left = (index + 0.25f) / dashCount;
            AddStrip(road, "dash", Colour.FromHex("FFF3DC"), left, right: left + dashLength / dashCount, bottom: 0.42f, top: 0.56f);
        }
    }

    /// <summary>Adds a rectangle. Its edges are fractions of the parent's size.</summary>
    static SceneObject AddStrip(SceneObject parent, string name, Colour colour, float left, float right, float bottom, float top)
    {
        var strip = parent.AddChild(name).FillParent();
        strip.Rect!.AnchorMin = new(left, bottom);
        strip.Rect.AnchorMax = new(right, top);
        strip.Add<BoxGraphic>(shape => shape.Style = new() { FillColour = colour });
        return strip;
    }

    protected override void OnStep()
    {
        seconds += World.Time.UnscaledDeltaSeconds;
        MoveBus();
    }

    void MoveBus()
    {
        // if loading takes longer, the bus comes again, but not when the gate has begun to open
        if (seconds >= CrossingSeconds && !isGateOpening)
            seconds -= CrossingSeconds;
        var progress = MathF.Min(seconds / CrossingSeconds, 1);
        var screenWidth = Object.Rect!.Size.X;
        var distance = float.Lerp(-BusSize / 2, screenWidth + BusSize / 2, progress);
        var x = drivesHome ? distance : screenWidth - distance;

        const float bumpsPerSecond = 3, bumpHeight = 7;
        var bump = MathF.Abs(MathF.Sin(seconds * bumpsPerSecond * MathF.PI)) * bumpHeight;
        bus.Rect!.AnchoredPosition = new(x, BusHeight + bump);
    }

    /// <summary>Removes the bus and the road when the gate is open.</summary>
    public async Task RemoveAfterGateHasOpened()
    {
        isGateOpening = true;
        await Wait.Seconds(GateOpeningSeconds);
        if (!IsDestroyed)
            Object.Destroy();
    }
}
