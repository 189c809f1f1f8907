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
        var rewards = CollectionRewardsView.Build(root);
        var banner = CollectionCompletedView.Build(root);
        var lore = CollectionCompletedLoreView.Build(root);
        var selected = CollectionSelectedMenu.Build(content, controller, rewards, banner, lore);
        var select = CollectionSelectMenu.Build(content, selected);
        var item = CollectionItemSelectedMenu.Build(content, controller);
        controller.triggerItemSelectedPage = static () => Send(new TriggerChangeSubPage(CollectionPageNames.SelectedItemPage));
        var cover = root.AddChild("cover").FillParent();
        cover.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
        var menu = root.Add<CollectionsBuildingMenu>(menu =>
        {
            menu.buildingType = BuildingType.COLLECTION;
            menu.interactableCanvas = content.Get<CanvasGroup>() ?? content.Add<CanvasGroup>();
            menu.initialBg = cover.AddFadeInAndOut(isShown: true);
            menu.collectionSelectMenu = select;
            menu.collectionSelectedMenu = selected;
            menu.collectionItemSelectedMenu = item;
        });
        select.closeButton.Clicked.Add(menu.Close);
        root.Add<UISubPagesController>(controller =>
        {
            controller.ownerPage = page;
            controller.listenToGlobalEvents = true;
            controller.controlledPages =
            [
                select.Object.ConvertToSubPage(CollectionPageNames.CollectionListPage, select.FillMenu),
                selected.Object.ConvertToSubPage(CollectionPageNames.SelectedCollectionPage, selected.FillView),
                item.Object.ConvertToSubPage(CollectionPageNames.SelectedItemPage, item.Fill),
            ];
        });
        page.onEnterPage.Add(menu.OnEnterPage);
        return page;
    }
}
