namespace Vantor.UI;

/// <summary>The popups that explain how the menus of skins are used. Each is shown once.</summary>
static class HowToDress
{
    public static void Register(World world)
    {
        foreach (var (menu, picture) in (ReadOnlySpan<(string, string)>)[("house", "painters_van"), ("room", "skin_gallery-upper_background-stars"), ("town", "easel_painter")])
            ScenePages.Add(world, new(DecorationPages.HowToDressOf(menu), canvas => Build(canvas, menu, picture)) { IsPopup = true });
    }

    static UIPage Build(SceneObject canvas, string menu, string picture) => canvas.Child($"how to dress a {menu}").Filling().Dialog(DecorationTexts.Of($"how_{menu}_title"), panel =>
    {
        panel.Emblem(Icons.Portrait(picture), 170);
        panel.Message(DecorationTexts.Of($"how_{menu}_text"));
        panel.ActionButton(Style.Buy, DecorationTexts.Of("fits"), Close).OnEnter();
    }, 520, Close).Page(DecorationPages.HowToDressOf(menu));

    static void Close() => Send(new TriggerClosePopup());
}
