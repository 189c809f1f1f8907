using System.Diagnostics;
using Vantor.Effects;
using Vantor.Tutorial;

namespace Bench;

/// <summary>What it costs that somebody may speak at any moment.</summary>
static class GuideFigures
{
    const int Frames = 600;

    /// <summary>Pixels of one frame, and frames until the finger turns round.</summary>
    const int Drag = 6, Way = 40;

    public static IEnumerable<Figure> All =>
    [
        new("guide", "bytes allocated in a quiet frame in town with every lesson open", "B", 0, static () => Run(static town => Table.Median(Frames, town.Allocated))),
        new("guide", "what the lessons take of such a frame", "ms", 0.05, static () => Run(static town =>
        {
            var guide = town.World.Scenes.Find<TutorialController>()!;
            var taken = Table.Median(Frames, town.Time);
            guide.Enabled = false;
            return taken - Table.Median(Frames, town.Time);
        })),
        new("guide", "a frame at the low level while the town is dragged under the glove", "ms", 33.3, static () => Run(DragTown)),
    ];

    static double Run(Func<CityMenuFigures.Town, double> measure) => CityMenuFigures.Run(town =>
    {
        var lessons = Containers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;
        lessons.tutorialStages.Clear();
        foreach (var stage in LedPart.Stages)
            lessons.SetTutorialStageHasComplete(stage);
        EventManager.Instance.DispatchEvent(new OnSceneLoaded(GameScenes.City, isFirstLoad: false));
        town.Longest();
        return measure(town);
    });

    static double DragTown(CityMenuFigures.Town town)
    {
        var world = town.World;
        using var device = WindowDevice.TryOpen("bench") ?? throw new InvalidOperationException("this figure needs a screen");
        device.Quality = Quality.Low;
        var shop = Containers.Get<RuntimeCityReferencesScriptable>().Data.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        new TriggerObjectEffect(Glove.On(new LocalTarget { target = shop.modelComponent!.buildingModel })).DispatchEvent();
        var finger = world.Ui.ScreenSize / 2;
        world.Input.Add(new InputEvent(InputKind.PointerDown, finger));
        var frame = 0;
        for (; frame < Way; frame++)
            Move();
        return Table.Median(Frames / 4, () =>
        {
            var start = Stopwatch.GetTimestamp();
            Move();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        });

        void Move()
        {
            finger.X += ++frame / Way % 2 == 0 ? Drag : -Drag;
            world.Input.Add(new InputEvent(InputKind.PointerMove, finger));
            town.Draw(device);
        }
    }
}
