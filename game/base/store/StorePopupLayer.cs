namespace Vantor;

/// <summary>Holds the store's popups in a layer above the pages of all scenes, so that they can open over any page. An open popup pauses an auction.</summary>
public static class StorePopupLayer
{
    const int Order = PersistentSystems.RewardsOrder - 2;

    sealed class PopupBuilders : OrderedDictionary<string, Func<SceneObject, UIBasePage>>;

    public static void Add(World world, string name, Func<SceneObject, UIBasePage> build)
    {
        var builders = world.GetSingleton<PopupBuilders>();
        builders[name] = build;
        PersistentSystems.Add(world, Build);
    }

    /// <summary>Returns the names of all these popups, including the store itself.</summary>
    public static IEnumerable<string> GetNames(World world) => world.GetSingleton<PopupBuilders>().Keys;

    static void Build(SceneObject owner) => new SceneObject("store windows", owner).Add<PopupRoot>();

    /// <summary>Creates the popups, and creates them again when the language changes, because they set their texts only once.</summary>
    sealed class PopupRoot : Component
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
            var popupCanvas = canvas = Canvas.Create("store", Order, Object).Object;
            popupCanvas.Add<UIPopupsController>(controller =>
            {
                controller.listenToGlobalEvents = true;
                foreach (var (name, build) in World.GetSingleton<PopupBuilders>())
                    controller.AddLazyPage(name, () =>
                    {
                        var page = build(popupCanvas);
                        page.showOn = [name];
                        return page;
                    });
            });
        }
    }
}
