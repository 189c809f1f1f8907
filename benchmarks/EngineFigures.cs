namespace Bench;

/// <summary>Measures the speed and memory of the 3D engine with 2,000 objects in a city.</summary>
static class EngineFigures
{
    const int Objects = 2000, TreesPerRow = 50, Frames = 60;

    public static IEnumerable<Figure> All =>
    [
        new("town", "city of 2,000 objects: frame time of the engine without drawing", "ms", 1,
            static () => MeasureInCity(hasWindow: false, static (world, _) => MeasureMedianMilliseconds(() =>
            {
                world.Step();
                PrepareFrame(world);
            }))),
        new("town", "time of a whole frame, compared with drawing alone", "x", 1.1,
            static () => MeasureInCity(hasWindow: true, static (world, device) =>
            {
                var engineTime = MeasureMedianMilliseconds(() =>
                {
                    world.Step();
                    PrepareFrame(world);
                });
                var preparationTime = MeasureMedianMilliseconds(() => PrepareFrame(world));
                var drawingTime = MeasureMedianMilliseconds(() =>
                {
                    device!.BeginFrame();
                    world.Cameras.Draw(device);
                }, beforeEachRound: device!.EndFrame);
                return (engineTime - preparationTime + drawingTime) / (drawingTime - preparationTime);
            })),
        new("town", "bytes allocated in a frame of the city", "B", 0,
            static () => MeasureInCity(hasWindow: true, static (world, device) => FigureRunner.MeasureAllocation(Frames, frames =>
            {
                for (; frames > 0; frames--)
                {
                    world.Step();
                    DrawFrame(world, device!);
                }
            }))),
        new("town", "drawing a portrait of 256 pixels", "ms", 20, static () =>
        {
            var models = ModelLibrary.Shared.ModelNames.Where(static name => name.Length % 5 == 0).Select(ModelLibrary.Shared.GetModel).ToArray();
            return MeasureMedianMilliseconds(() =>
            {
                foreach (var model in models)
                    ModelPictureRenderer.DrawModel(model);
            }, roundCount: 3) / models.Length;
        }),
    ];

    static void PrepareFrame(World world) => world.RenderScene.SelectVisible(world.Cameras.CurrentView, 16 / 9f, 720, RenderQuality.Low);

    static void DrawFrame(World world, WindowDevice device)
    {
        device.BeginFrame();
        world.Cameras.Draw(device);
        device.EndFrame();
    }

    /// <summary>Measures in a city that is filled with trees up to the wanted number of objects.</summary>
    static double MeasureInCity(bool hasWindow, Func<World, WindowDevice?, double> measure)
    {
        using var device = hasWindow ? FigureRunner.OpenWindow() : null;
        using var world = new World(seed: 1);
        using (world.DelayComponentCreation())
            CityModelBuilder.BuildExampleCityWithCamera();
        for (var index = 0; world.RenderScene.ItemCount < Objects; index++)
            PlantTree(row: index / TreesPerRow, column: index % TreesPerRow);

        WarmUp(world, device);
        return measure(world, device);
    }

    static void PlantTree(int row, int column)
    {
        var tree = new SceneObject("tree") { Position = new Vector3(column * 4 - 100, 0, row * 4 - 100) };
        tree.Add<ModelView>(static view => view.ModelName = "tree");
    }

    /// <summary>Runs code for the first time. The pauses give the JIT compiler time to optimise it in the background.</summary>
    static void WarmUp(World world, WindowDevice? device)
    {
        for (var frame = 0; frame < 400; frame++)
        {
            world.Step();
            PrepareFrame(world);
            if (frame % 100 == 0)
                Thread.Sleep(60);
        }

        if (device is null)
            return;

        for (var frame = 0; frame < 30; frame++)
            DrawFrame(world, device);
    }

    /// <summary>Returns the median duration of an action. The first call isn't measured, because it runs code for the first time.</summary>
    /// <param name="beforeEachRound">Prepares each round. This isn't measured.</param>
    static double MeasureMedianMilliseconds(Action action, int roundCount = Frames, Action? beforeEachRound = null)
    {
        action();
        return FigureRunner.MeasureMedian(roundCount, () =>
        {
            beforeEachRound?.Invoke();
            return FigureRunner.MeasureMilliseconds(action);
        });
    }
}
