namespace Vantor;

/// <summary>Registers the scenes, pages and popups of galleries: the player's own and those of other players.</summary>
public sealed class GalleryFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<CityVisitSelectSystem>(world);
        RoomRegistry.RegisterScene(world, GalleryPageNames.SceneName, GalleryRoomStyle.GetRoomStyle(1).RoomLighting, GalleryScene.BuildScene);
        world.Scenes.Register($"Assets/Galleries/{GalleryData.GALLERY_SCENARIO_ID}", static _ => GalleryRoomScrollObjects.Build(new("gallery")));
        ScenePages.AddPage(world, new(BuildingPageRegistry.GetPageName(BuildingType.GALLERY), static canvas =>
        {
            var page = RoomRegistry.AddRedirectPage(canvas, GalleryPageNames.SceneName, "");
            // opens no page here, because the gallery's scene opens its first page itself when the rooms are loaded
            page.Object.Get<CustomUIPageAnotherScene>()!.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.None;
            page.Object.Add<LoadGalleryPlayer>();
            return page;
        }));
        Page(GalleryPageNames.OwnGallery, GalleryVisualizationMenu.BuildOwnGallery, keepsTopBar: true);
        Page(GalleryPageNames.VisitedGallery, GalleryVisualizationMenu.BuildVisitedGallery);
        Page(GalleryPageNames.PhotoMode, GalleryPhotoMenu.Build);
        Page(GalleryPageNames.RoomEditing, GalleryEditMenu.Build);
        Page(GalleryPageNames.RoomSkins, GallerySkinsPage.Build, keepsTopBar: true);
        ScenePages.AddPage(world,
            new(GalleryPageNames.LockedRoom, GalleryLockedRoomView.Build)
            {
                SceneName = GalleryPageNames.SceneName,
                KeepsTopBar = true,
                IsCreatedInAdvance = true,
            });
        Page(GalleryPageNames.UnlockedRoom, GalleryRoomUnlocked.Build, keepsTopBar: true);
        Popup(GalleryPageNames.CancelPopup, BuildCancelConfirmation);
        Popup(GalleryPageNames.RoomFullPopup,
            static canvas => GalleryPageFactory.AddMessagePopup(canvas, GalleryPageNames.RoomFullPopup, "room_full", "inventory"));
        Popup(GalleryPageNames.ItemTooBigPopup,
            static canvas => GalleryPageFactory.AddMessagePopup(canvas, GalleryPageNames.ItemTooBigPopup, "too_big", "inventory"));
        Popup(GalleryPageNames.MigrationPopup, static canvas => GalleryPageFactory.AddMessagePopup(canvas, GalleryPageNames.MigrationPopup, "moved", "home"));
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().DataToPreload
            .Add(new(GameData.Get<RuntimeGalleryScriptable>(), EndpointType.GetGallery, $"{BuildingType.GALLERY}"));

        void Page(string name, Func<SceneObject, UIBasePage> buildPage, bool keepsTopBar = false) =>
            ScenePages.AddPage(world, new(name, buildPage) { SceneName = GalleryPageNames.SceneName, KeepsTopBar = keepsTopBar });

        void Popup(string name, Func<SceneObject, UIBasePage> buildPage) =>
            ScenePages.AddPage(world, new(name, buildPage) { SceneName = GalleryPageNames.SceneName, IsPopup = true });
    }

    static UIPage BuildCancelConfirmation(SceneObject canvas) =>
        canvas.AddChild("cancel").FillParent().AddDialog(new(TextTables.Gallery, "cancel_title"), static panel =>
        {
            panel.AddEmblem(Icons.GetPortrait("gallery"), size: 150);
            panel.AddPopupMessage(new LocalizedText(TextTables.Gallery, "cancel_text"));
            panel.AddRow(static row =>
            {
                row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Gallery, "cancel_yes"), static () =>
                {
                    GalleryPageFactory.ClosePopup();
                    World.Current.Scenes.Find<GalleryEditMenu>()?.ConfirmCancel();
                });
                row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Gallery, "cancel_no"), GalleryPageFactory.ClosePopup).PressOnEnterKey();
            });
        }, width: 560, GalleryPageFactory.ClosePopup).ConvertToPage(GalleryPageNames.CancelPopup);
}
