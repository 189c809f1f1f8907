namespace Vantor;

/// <summary>The page on which the player chooses skins for a gallery room, such as walls and floors.</summary>
static class GallerySkinsPage
{
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("skins of a room").FillParent();
        var menu = GalleryScene.Skins;
        var transition = root.AddSidePanelWithTransition(menu.BuildColumn, ReturnToGallery, growsDownwards: true, closesOnOutsideTap: false);
        CityPanelFactory.GetPanelTitleLabel(root).Localize(DecorationTexts.GetLocalizedText("restyle_room"));

        return root.Add<UIPage>(page =>
        {
            page.transitions = [transition];
            page.onEnterPage.Add(() => FillAndOpen(menu).Forget());
            page.onExitPage.Add(menu.Close);
        });
    }

    static void ReturnToGallery() => Send(new TriggerChangePage(GalleryPageNames.OwnGallery));

    static async Task FillAndOpen(SkinsMenu menu)
    {
        await menu.Initialize(SkinType.INTERN_GALLERY, checkTutorial: false, menu.ExtraPlacementInfo);
        await menu.Open();
    }
}
