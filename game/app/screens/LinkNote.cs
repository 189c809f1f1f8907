namespace Vantor.UI;

/// <summary>Where no program opens a link, the player reads its address, which is copied for him.</summary>
public sealed class LinkNote : Component
{
    const string MailScheme = "mailto:";
    const float ReadingTime = 6, Width = 640;

    public BaseTransition line = null!;
    public Text text = null!;

    public void Tell(string address)
    {
        // of a mail only whom it is for
        var shown = address.StartsWith(MailScheme) ? address[MailScheme.Length..].Split('?')[0] : address;
        World.Clipboard = shown;
        text.Content = TextFormat.Fill(StringTables.Get(Texts.StartUp, "link_copied"), shown);
        line.DoTween(true);
        StopRoutine(nameof(HideLater));
        StartRoutine(nameof(HideLater), HideLater());
    }

    IEnumerator HideLater()
    {
        yield return new WaitSeconds(ReadingTime);
        line.DoTween(false);
    }

    public static LinkNote Build(SceneObject layer)
    {
        var pill = layer.Child("link note").Pinned(new(0.5f, 0), new(Width, 52), new(0, Theme.Wide));
        pill.Painted(Theme.Pill);
        return layer.Add<LinkNote>(note =>
        {
            note.text = pill.Text("", Theme.OnGlass with { Size = 18, MinSize = 12, Align = TextAlign.Centre });
            note.text.Object.Filling(Theme.Gap);
            note.line = pill.Appearing();
        });
    }
}
