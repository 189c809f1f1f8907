namespace Vantor.UI;

/// <summary>The popups that explain how the menus of skins are used. Each is shown once.</summary>
static class SkinMenuHelpPopups
{
    public static void Register(World world)
    {
        foreach (var (menu, picture) in (ReadOnlySpan<(string, string)>)[("house", "painters_van"),
            ("room", "skin_gallery-upper_background-stars"), ("town", "easel_painter")])
            ScenePages.Add(world, new(DecorationPages.GetSkinHelpPage(menu), canvas => Build(canvas, menu, picture)) { IsPopup = true });
    }

    static UIPage Build(SceneObject canvas, string menu, string pictureName) =>
        canvas.Child($"how to dress a {menu}").FillParent().Dialog(DecorationTexts.Of($"how_{menu}_title"), panel =>
        {
            panel.Emblem(Icons.Portrait(pictureName), 170);
            panel.Message(DecorationTexts.Of($"how_{menu}_text"));
            panel.ActionButton(ButtonStyle.Buy, DecorationTexts.Of("fits"), Close).PressOnEnter();
        }, 520, Close).AsPage(DecorationPages.GetSkinHelpPage(menu));

    static void Close() => Send(new TriggerClosePopup());
}
