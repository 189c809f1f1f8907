namespace Vantor;

/// <summary>Where the store's windows lie: above the pages of all scenes, so that they open over everything. An auction rests meanwhile.</summary>
public static class StoreLayer
{
    const int Order = LastingSystems.RewardsOrder - 2;

    sealed class Windows : OrderedDictionary<string, Func<SceneObject, UIBasePage>>;

    public static void Add(World world, string name, Func<SceneObject, UIBasePage> build)
    {
        var windows = world.Slot<Windows>();
        windows[name] = build;
        LastingSystems.Add(world, Build);
    }

    static void Build(SceneObject owner)
    {
        var canvas = Canvas.Create("store", Order, owner).Object;
        canvas.Add<UIPopupsController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            foreach (var (name, build) in canvas.World.Slot<Windows>())
                controller.AddLater(name, () =>
                {
                    var page = build(canvas);
                    page.showOn = [name];
                    return page;
                });
        });
    }
}
