namespace Vantor;

/// <summary>The page on which the player chooses skins for a gallery room, such as walls and floors.</summary>
static class GallerySkinsPage
{
    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("skins of a room").FillParent();
        var menu = GalleryScene.Skins;
        var transition = home.SidePanel(menu.BuildIn, static () => Send(new TriggerChangePage(GalleryPages.Visualization)), growsDownwards: true, closesOnOutsideTap: false);
        home.Find("title")!.Get<Text>()!.Localized(DecorationTexts.Of("restyle_room"));
        return home.Add<UIPage>(page =>
        {
            page.transitions = [transition];
            page.onEnterPage.Add(() => Open(menu).Forget());
            page.onExitPage.Add(menu.Close);
        });
    }

    static async Task Open(SkinsMenu menu)
    {
        await menu.Initialize(SkinType.INTERN_GALLERY, checkTutorial: false, menu.ExtraPlacementInfo);
        await menu.Open();
    }
}
