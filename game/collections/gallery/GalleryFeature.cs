namespace Vantor;

/// <summary>Registers the scenes, pages and popups of galleries: the player's own and those of other players.</summary>
public sealed class GalleryFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<CityVisitSelectSystem>(world);
        RoomRegistry.RegisterScene(world, GalleryPageNames.SceneName, GalleryRoomStyle.GetRoomStyle(roomNumber: 1).RoomLighting, GalleryScene.BuildScene);
        world.Scenes.Register($"Assets/Galleries/{GalleryData.GALLERY_SCENARIO_ID}", static _ => GalleryRoomScrollObjects.Build(new("gallery")));

        ScenePages.AddPage(world, new(BuildingPageRegistry.GetPageName(BuildingType.GALLERY), BuildRedirectPage));
        AddPages(world);
        AddPopups(world);
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().DataToPreload
            .Add(new(GameData.Get<RuntimeGalleryScriptable>(), EndpointType.GetGallery, $"{BuildingType.GALLERY}"));
    }

    /// <summary>Builds the page that leads from the city to the gallery's scene.</summary>
    static UIBasePage BuildRedirectPage(SceneObject canvas)
    {
        var page = RoomRegistry.AddRedirectPage(canvas, GalleryPageNames.SceneName, "");

        // opens no page here, because the gallery's scene opens its first page itself when the rooms are loaded
        page.Object.Get<CustomUIPageAnotherScene>()!.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.None;
        page.Object.Add<LoadGalleryPlayer>();
        return page;
    }

    static void AddPages(World world)
    {
        AddPage(world, GalleryPageNames.OwnGallery, GalleryVisualizationMenu.BuildOwnGallery, keepsTopBar: true);
        AddPage(world, GalleryPageNames.VisitedGallery, GalleryVisualizationMenu.BuildVisitedGallery);
        AddPage(world, GalleryPageNames.PhotoMode, GalleryPhotoMenu.Build);
        AddPage(world, GalleryPageNames.RoomEditing, GalleryEditMenu.Build);
        AddPage(world, GalleryPageNames.RoomSkins, GallerySkinsPage.Build, keepsTopBar: true);
        ScenePages.AddPage(world,
            new(GalleryPageNames.LockedRoom, GalleryLockedRoomView.Build)
            {
                SceneName = GalleryPageNames.SceneName,
                KeepsTopBar = true,
                IsCreatedInAdvance = true,
            });
        AddPage(world, GalleryPageNames.UnlockedRoom, GalleryRoomUnlocked.Build, keepsTopBar: true);
    }

    static void AddPopups(World world)
    {
        AddPopup(world, GalleryPageNames.CancelPopup, BuildCancelConfirmation);
        AddMessagePopup(world, GalleryPageNames.RoomFullPopup, textKey: "room_full", icon: "inventory");
        AddMessagePopup(world, GalleryPageNames.ItemTooBigPopup, textKey: "too_big", icon: "inventory");
        AddMessagePopup(world, GalleryPageNames.MigrationPopup, textKey: "moved", icon: "home");
    }

    static void AddPage(World world, string name, Func<SceneObject, UIBasePage> buildPage, bool keepsTopBar = false) =>
        ScenePages.AddPage(world, new(name, buildPage) { SceneName = GalleryPageNames.SceneName, KeepsTopBar = keepsTopBar });

    static void AddPopup(World world, string name, Func<SceneObject, UIBasePage> buildPage) =>
        ScenePages.AddPage(world, new(name, buildPage) { SceneName = GalleryPageNames.SceneName, IsPopup = true });

    static void AddMessagePopup(World world, string name, string textKey, string icon) =>
        AddPopup(world, name, canvas => GalleryPageFactory.AddMessagePopup(canvas, name, textKey, icon));

    /// <summary>Builds the question whether the player really wants to undo all changes of the room.</summary>
    static UIPage BuildCancelConfirmation(SceneObject canvas)
    {
        var popup = canvas.AddChild("cancel").FillParent();
        return popup.AddDialog(new(TextTables.Gallery, "cancel_title"), BuildCancelQuestion, width: 560, GalleryPageFactory.ClosePopup)
            .ConvertToPage(GalleryPageNames.CancelPopup);
    }

    static void BuildCancelQuestion(SceneObject panel)
    {
        panel.AddEmblem(Icons.GetPortrait("gallery"), size: 150);
        panel.AddPopupMessage(new LocalizedText(TextTables.Gallery, "cancel_text"));
        var buttons = panel.AddRow();
        buttons.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Gallery, "cancel_yes"), UndoChanges);
        buttons.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Gallery, "cancel_no"), GalleryPageFactory.ClosePopup).PressOnEnterKey();
    }

    static void UndoChanges()
    {
        GalleryPageFactory.ClosePopup();
        World.Current.Scenes.Find<GalleryEditMenu>()?.ConfirmCancel();
    }
}
