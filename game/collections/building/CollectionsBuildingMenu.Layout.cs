namespace Vantor;

partial class CollectionsBuildingMenu
{
    /// <param name="controller">The controller of the 3D rooms behind the page.</param>
    public static UIPage Build(SceneObject canvas, Collection3DController controller)
    {
        var root = canvas.AddChild("collections").FillParent();
        var fade = root.AddFadeInAndOut();
        var content = root.AddChild("content").FillParent();
        var page = root.Add<UIPage>(page => page.transitions = [fade]);

        // these views lie over the sub-pages
        var rewardsView = CollectionRewardsView.Build(root);
        var completedView = CollectionCompletedView.Build(root);
        var loreView = CollectionCompletedLoreView.Build(root);

        // the sub-pages: the list of collections, the room of one collection, and one of its items
        var roomMenu = CollectionSelectedMenu.Build(content, controller, rewardsView, completedView, loreView);
        var listMenu = CollectionSelectMenu.Build(content, roomMenu);
        var itemMenu = CollectionItemSelectedMenu.Build(content, controller);
        controller.triggerItemSelectedPage = static () => Send(new TriggerChangeSubPage(CollectionPageNames.SelectedItemPage));

        var cover = root.AddChild("cover").FillParent();
        cover.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
        var menu = root.Add<CollectionsBuildingMenu>(menu =>
        {
            menu.buildingType = BuildingType.COLLECTION;
            menu.interactableCanvas = content.Get<CanvasGroup>() ?? content.Add<CanvasGroup>();
            menu.initialBg = cover.AddFadeInAndOut(isShown: true);
            menu.collectionSelectMenu = listMenu;
            menu.collectionSelectedMenu = roomMenu;
            menu.collectionItemSelectedMenu = itemMenu;
        });

        listMenu.closeButton.Clicked.Add(menu.Close);
        menu.AddSubPages(page);
        page.onEnterPage.Add(menu.OnEnterPage);
        return page;
    }

    void AddSubPages(UIPage page) => Object.Add<UISubPagesController>(controller =>
    {
        controller.ownerPage = page;
        controller.listenToGlobalEvents = true;
        controller.controlledPages =
        [
            collectionSelectMenu.Object.ConvertToSubPage(CollectionPageNames.CollectionListPage, collectionSelectMenu.FillMenu),
            collectionSelectedMenu.Object.ConvertToSubPage(CollectionPageNames.SelectedCollectionPage, collectionSelectedMenu.FillView,
                waitsForPreviousPage: true),
            collectionItemSelectedMenu.Object.ConvertToSubPage(CollectionPageNames.SelectedItemPage, collectionItemSelectedMenu.Fill,
                waitsForPreviousPage: true),
        ];
    });
}
