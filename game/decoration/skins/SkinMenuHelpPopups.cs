namespace Vantor.UI;

/// <summary>The popups that explain how the menus of skins are used. Each is shown once.</summary>
static class SkinMenuHelpPopups
{
    public static void RegisterPopups(World world)
    {
        foreach (var (menu, picture) in (ReadOnlySpan<(string, string)>)[("house", "painters_van"),
            ("room", "skin_gallery-upper_background-stars"), ("town", "easel_painter")])
            ScenePages.AddPage(world, new(DecorationPageNames.GetSkinHelpPageName(menu), canvas => BuildPopup(canvas, menu, picture)) { IsPopup = true });
    }

    static UIPage BuildPopup(SceneObject canvas, string menu, string pictureName) =>
        canvas.AddChild($"how to dress a {menu}").FillParent().AddDialog(DecorationTexts.GetLocalizedText($"how_{menu}_title"), panel =>
        {
            panel.AddEmblem(Icons.GetPortrait(pictureName), size: 170);
            panel.AddPopupMessage(DecorationTexts.GetLocalizedText($"how_{menu}_text"));
            panel.AddActionButton(ButtonStyle.Primary, DecorationTexts.GetLocalizedText("fits"), Close).PressOnEnterKey();
        }, width: 520, Close).ConvertToPage(DecorationPageNames.GetSkinHelpPageName(menu));

    static void Close() => Send(new TriggerClosePopup());
}
