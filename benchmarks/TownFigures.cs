using System.Diagnostics;

namespace Bench;

/// <summary>Measures the speed and memory of the 3D engine with 2,000 objects in a city.</summary>
static class TownFigures
{
    const int Objects = 2000, Frames = 60;

    public static IEnumerable<Figure> All =>
    [
        new("town", "city of 2,000 objects: frame time of the engine without drawing", "ms", 1, static () => Run(null, static (world, _) => Time(() =>
        {
            world.Step();
            Prepare(world);
        }))),
        new("town", "time of a whole frame, compared with drawing alone", "x", 1.1, static () => Run(FigureTable.OpenWindow(), static (world, device) =>
        {
            var engineTime = Time(() =>
            {
                world.Step();
                Prepare(world);
            });
            var preparationTime = Time(() => Prepare(world));
            var drawingTime = Time(() =>
            {
                device!.BeginFrame();
                world.Cameras.Draw(device);
            }, beforeEachRound: device!.EndFrame);
            return (engineTime - preparationTime + drawingTime) / (drawingTime - preparationTime);
        })),
        new("town", "bytes allocated in a frame of the city", "B", 0,
            static () => Run(FigureTable.OpenWindow(), static (world, device) => FigureTable.MeasureAllocation(Frames, frames =>
            {
                for (; frames > 0; frames--)
                {
                    world.Step();
                    Draw(world, device!);
                }
            }))),
        new("town", "drawing a portrait of 256 pixels", "ms", 20, static () =>
        {
            var models = ModelLibrary.Content.Names.Where(static name => name.Length % 5 == 0).Select(ModelLibrary.Content.Get).ToArray();
            return Time(() =>
            {
                foreach (var model in models)
                    Portrait.Draw(model);
            }, 3) / models.Length;
        }),
    ];

    static void Prepare(World world) => world.Stage.Prepare(world.Cameras.View, 16 / 9f, 720, Quality.Low);

    static void Draw(World world, WindowDevice device)
    {
        device.BeginFrame();
        world.Cameras.Draw(device);
        device.EndFrame();
    }

    static double Run(WindowDevice? device, Func<World, WindowDevice?, double> measure)
    {
        using var window = device;
        using var world = new World(seed: 1);
        using (world.BeginBuild())
            TownBuilder.Build();
        for (var index = 0; world.Stage.Count < Objects; index++)
            new SceneObject("tree") { Position = new Vector3(index % 50 * 4 - 100, 0, index / 50 * 4 - 100) }
                .Add<ModelView>(static view => view.ModelName = "tree");
        for (var frame = 0; frame < 400; frame++)
        {
            world.Step();
            Prepare(world);
            if (frame % 100 == 0)
                Thread.Sleep(60);
        }
        if (device is not null)
            for (var frame = 0; frame < 30; frame++)
                Draw(world, device);
        return measure(world, device);
    }

    static double Time(Action action, int roundCount = Frames, Action? beforeEachRound = null)
    {
        action();
        return FigureTable.MeasureMedian(roundCount, () =>
        {
            beforeEachRound?.Invoke();
            var start = Stopwatch.GetTimestamp();
            action();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        });
    }
}
