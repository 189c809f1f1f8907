namespace Vantor;

/// <summary>Registers the scenes, pages and popups of galleries: the player's own and those of other players.</summary>
public sealed class GalleryFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityVisitSelectSystem>(world);
        Rooms.Register(world, GalleryPages.Scene, GalleryRoomStyle.GetStyle(1).Light, GalleryScene.Build);
        world.Scenes.Register($"Assets/Galleries/{GalleryData.GALLERY_SCENARIO_ID}", static _ => GalleryRoomScrollObjects.Build(new("gallery")));
        ScenePages.Add(world, new(BuildingInteriors.GetPageName(BuildingType.GALLERY), static canvas =>
        {
            var page = Rooms.AddEntrancePage(canvas, GalleryPages.Scene, "");
            // the scene opens its first page itself, once the rooms are loaded
            page.Object.Get<CustomUIPageAnotherScene>()!.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.None;
            page.Object.Add<LoadGalleryPlayer>();
            return page;
        }));
        Page(GalleryPages.Visualization, GalleryVisualizationMenu.BuildOwn, keepsTopBar: true);
        Page(GalleryPages.Visit, GalleryVisualizationMenu.BuildVisit);
        Page(GalleryPages.Photo, GalleryPhotoMenu.Build);
        Page(GalleryPages.Edit, GalleryEditMenu.Build);
        Page(GalleryPages.Skins, GallerySkinsPage.Build, keepsTopBar: true);
        ScenePages.Add(world,
            new(GalleryPages.Locked, GalleryLockedRoomView.Build) { Scene = GalleryPages.Scene, KeepsTopBar = true, IsCreatedWithScene = true });
        Page(GalleryPages.Unlocked, GalleryRoomUnlocked.Build, keepsTopBar: true);
        Popup(GalleryPages.PopupCancel, BuildCancelConfirmation);
        Popup(GalleryPages.PopupFull, static canvas => GalleryPageParts.MessagePopup(canvas, GalleryPages.PopupFull, "room_full", "inventory"));
        Popup(GalleryPages.PopupTooBig, static canvas => GalleryPageParts.MessagePopup(canvas, GalleryPages.PopupTooBig, "too_big", "inventory"));
        Popup(GalleryPages.PopupMigration, static canvas => GalleryPageParts.MessagePopup(canvas, GalleryPages.PopupMigration, "moved", "home"));
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().Endpoints
            .Add(new(DataContainers.Get<RuntimeGalleryScriptable>(), EndpointType.GetGallery, $"{BuildingType.GALLERY}"));

        void Page(string name, Func<SceneObject, UIBasePage> buildPage, bool keepsTopBar = false) =>
            ScenePages.Add(world, new(name, buildPage) { Scene = GalleryPages.Scene, KeepsTopBar = keepsTopBar });

        void Popup(string name, Func<SceneObject, UIBasePage> buildPage) =>
            ScenePages.Add(world, new(name, buildPage) { Scene = GalleryPages.Scene, IsPopup = true });
    }

    static UIPage BuildCancelConfirmation(SceneObject canvas) => canvas.Child("cancel").FillParent().Dialog(new(Texts.Gallery, "cancel_title"), static panel =>
    {
        panel.Emblem(Icons.Portrait("gallery"), 150);
        panel.Message(new LocalizedText(Texts.Gallery, "cancel_text"));
        panel.Row(static row =>
        {
            row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Gallery, "cancel_yes"), static () =>
            {
                GalleryPageParts.ClosePopup();
                World.Current.Scenes.Find<GalleryEditMenu>()?.ConfirmCancel();
            });
            row.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Gallery, "cancel_no"), GalleryPageParts.ClosePopup).PressOnEnter();
        });
    }, 560, GalleryPageParts.ClosePopup).AsPage(GalleryPages.PopupCancel);
}
