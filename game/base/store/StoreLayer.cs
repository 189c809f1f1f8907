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

    /// <summary>All of them, the store itself too.</summary>
    public static IEnumerable<string> NamesIn(World world) => world.Slot<Windows>().Keys;

    static void Build(SceneObject owner) => new SceneObject("store windows", owner).Add<Home>();

    /// <summary>Windows write what they show when they are built, so another language takes new ones.</summary>
    sealed class Home : Component
    {
        SceneObject? canvas;

        protected override void OnCreated()
        {
            BuildWindows();
            StringTables.Changed += BuildWindows;
        }

        protected override void OnDestroyed() => StringTables.Changed -= BuildWindows;

        void BuildWindows()
        {
            canvas?.Destroy();
            var home = canvas = Canvas.Create("store", Order, Object).Object;
            home.Add<UIPopupsController>(controller =>
            {
                controller.listenToGlobalEvents = true;
                foreach (var (name, build) in World.Slot<Windows>())
                    controller.AddLater(name, () =>
                    {
                        var page = build(home);
                        page.showOn = [name];
                        return page;
                    });
            });
        }
    }
}
