namespace Vantor.UI;

/// <summary>The popups that explain how the menus of skins are used. Each is shown once.</summary>
static class SkinMenuHelpPopups
{
    public static void RegisterPopups(World world)
    {
        RegisterPopup(world, "house", "painters_van");
        RegisterPopup(world, "room", "skin_gallery-upper_background-stars");
        RegisterPopup(world, "town", "easel_painter");
    }

    /// <param name="menuName">The kind of skin menu, as in <see cref="SkinsMenu.howToPlayType"/>.</param>
    static void RegisterPopup(World world, string menuName, string pictureName)
    {
        var pageName = DecorationPageNames.GetSkinHelpPageName(menuName);
        ScenePages.AddPage(world, new(pageName, canvas => BuildPopup(canvas, menuName, pictureName)) { IsPopup = true });
    }

    /// <summary>Builds a popup with a picture, an explanation and a button that closes it.</summary>
    static UIPage BuildPopup(SceneObject canvas, string menuName, string pictureName)
    {
        var root = canvas.AddChild($"how to dress a {menuName}").FillParent();
        var title = DecorationTexts.GetLocalizedText($"how_{menuName}_title");
        var dialog = root.AddDialog(title, BuildContent, width: 520, close: Close);
        return dialog.ConvertToPage(DecorationPageNames.GetSkinHelpPageName(menuName));

        void BuildContent(SceneObject panel)
        {
            panel.AddEmblem(Icons.GetModelPicture(pictureName), size: 170);
            panel.AddPopupMessage(DecorationTexts.GetLocalizedText($"how_{menuName}_text"));
            var closeLabel = DecorationTexts.GetLocalizedText("fits");
            panel.AddActionButton(ButtonStyle.Primary, closeLabel, Close).PressOnEnterKey();
        }
    }

    static void Close() => Send(new TriggerClosePopup());
}
