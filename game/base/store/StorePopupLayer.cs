namespace Vantor;

/// <summary>Holds the store's popups in a layer above the pages of all scenes, so that they can open over any page. An open popup pauses an auction.</summary>
public static class StorePopupLayer
{
    const int DrawingOrder = PersistentSystems.RewardsSortOrder - 2;

    /// <summary>Registers a popup, which then opens in this layer.</summary>
    /// <param name="build">Creates the popup when it opens for the first time. The parameter is the canvas of this layer.</param>
    public static void AddPopup(World world, string name, Func<SceneObject, UIBasePage> build)
    {
        world.GetSingleton<PopupBuilders>()[name] = build;
        PersistentSystems.RegisterSystem(world, AddPopupRoot);
    }

    /// <summary>Returns the names of all popups in this layer. The store is one of them.</summary>
    public static IEnumerable<string> GetPopupNames(World world) => world.GetSingleton<PopupBuilders>().Keys;

    static void AddPopupRoot(SceneObject owner) => new SceneObject("store windows", owner).Add<PopupRoot>();

    /// <summary>Creates the popups, and creates them again when the language changes, because they set their texts only once.</summary>
    sealed class PopupRoot : Component
    {
        SceneObject? canvas;

        protected override void OnCreated()
        {
            BuildPopups();
            StringTables.TextsChanged += BuildPopups;
        }

        protected override void OnDestroyed() => StringTables.TextsChanged -= BuildPopups;

        void BuildPopups()
        {
            // the popups already exist if the language has changed
            canvas?.Destroy();

            // each popup is created in this canvas when it opens for the first time
            var newCanvas = Canvas.Create("store", DrawingOrder, Object).Object;
            canvas = newCanvas;
            newCanvas.Add<UIPopupsController>(controller =>
            {
                controller.listenToGlobalEvents = true;
                foreach (var (name, build) in World.GetSingleton<PopupBuilders>())
                    controller.AddLazyPage(name, () => BuildPopup(newCanvas, name, build));
            });
        }

        static UIBasePage BuildPopup(SceneObject canvas, string name, Func<SceneObject, UIBasePage> build)
        {
            var popup = build(canvas);
            popup.showOn = [name];
            return popup;
        }
    }

    sealed class PopupBuilders : OrderedDictionary<string, Func<SceneObject, UIBasePage>>;
}
