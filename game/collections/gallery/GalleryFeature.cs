namespace Vantor;

/// <summary>Registers the scenes, pages and popups of galleries: the player's own and those of other players.</summary>
public sealed class GalleryFeature : IFeature
{
    public void AddTo(World world)
    {
        // lets the player enter the gallery in another player's city
        CitySystemRegistry.RegisterSystem<CityVisitSelectSystem>(world);

        AddScenes(world);

        // a tap on the player's own gallery in the city opens this page
        ScenePages.AddPage(world, new(BuildingPageRegistry.GetPageName(BuildingType.GALLERY), BuildRedirectPage));
        AddPages(world);
        AddPopups(world);

        // loads the player's own gallery when the game starts
        var preloadPlan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();
        preloadPlan.DataToPreload.Add(new(GameData.Get<RuntimeGalleryScriptable>(), EndpointType.GetGallery, $"{BuildingType.GALLERY}"));
    }

    /// <summary>Registers two scenes: one with the gallery's pages and light, and one with its rooms.</summary>
    static void AddScenes(World world)
    {
        var lighting = GalleryRoomStyle.GetRoomStyle(roomNumber: 1).RoomLighting;
        RoomRegistry.RegisterScene(world, GalleryPageNames.SceneName, lighting, GalleryScene.BuildScene);
        world.Scenes.Register($"Assets/Galleries/{GalleryData.GALLERY_SCENARIO_ID}", static _ => GalleryRoomScrollObjects.Build(new("gallery")));
    }

    /// <summary>Builds an empty page that leads from the city to the gallery's scene.</summary>
    static UIBasePage BuildRedirectPage(SceneObject canvas)
    {
        var page = RoomRegistry.AddRedirectPage(canvas, targetScene: GalleryPageNames.SceneName, targetPage: "");
        KeepFromOpeningTargetPage(page);

        // loads the player's gallery before the scene opens
        page.Object.Add<LoadGalleryPlayer>();
        return page;
    }

    /// <summary>Makes a redirect page open only its scene. GalleryView opens the first page there itself, when the rooms are loaded.</summary>
    static void KeepFromOpeningTargetPage(UIBasePage redirectPage) =>
        redirectPage.Object.Get<CustomUIPageAnotherScene>()!.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.None;

    static void AddPages(World world)
    {
        AddPage(world, GalleryPageNames.OwnGallery, GalleryVisualizationMenu.BuildOwnGallery, keepsTopBar: true);
        AddPage(world, GalleryPageNames.VisitedGallery, GalleryVisualizationMenu.BuildVisitedGallery);
        AddPage(world, GalleryPageNames.PhotoMode, GalleryPhotoMenu.Build);
        AddPage(world, GalleryPageNames.RoomEditing, GalleryEditMenu.Build);
        AddPage(world, GalleryPageNames.RoomSkins, GallerySkinsPage.Build, keepsTopBar: true);

        // this page fills itself when it receives the event that opens it, so it must exist before
        AddPage(world, GalleryPageNames.LockedRoom, GalleryLockedRoomView.Build, keepsTopBar: true, isCreatedInAdvance: true);
        AddPage(world, GalleryPageNames.UnlockedRoom, GalleryRoomUnlocked.Build, keepsTopBar: true);
    }

    static void AddPopups(World world)
    {
        AddPopup(world, GalleryPageNames.CancelPopup, BuildCancelConfirmation);
        AddMessagePopup(world, GalleryPageNames.RoomFullPopup, textKey: "room_full", icon: "inventory");
        AddMessagePopup(world, GalleryPageNames.ItemTooBigPopup, textKey: "too_big", icon: "inventory");
        AddMessagePopup(world, GalleryPageNames.MigrationPopup, textKey: "moved", icon: "home");
    }

    static void AddPage(World world, string name, Func<SceneObject, UIBasePage> buildPage, bool keepsTopBar = false, bool isCreatedInAdvance = false) =>
        ScenePages.AddPage(world,
            new(name, buildPage) { SceneName = GalleryPageNames.SceneName, KeepsTopBar = keepsTopBar, IsCreatedInAdvance = isCreatedInAdvance });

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
        panel.AddEmblem(Icons.GetModelPicture("gallery"), size: 150);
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
