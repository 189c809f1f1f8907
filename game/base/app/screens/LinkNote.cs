namespace Vantor.UI;

/// <summary>Shows the address of a link that no program could open, and copies it to the clipboard.</summary>
public sealed class LinkNote : Component
{
    const string MailScheme = "mailto:";
    const float ReadingTime = 6, Width = 640;

    public PassingNote note = null!;

    public void Tell(string address)
    {
        // shows only the recipient of a mail link
        var shown = address.StartsWith(MailScheme) ? address[MailScheme.Length..].Split('?')[0] : address;
        World.Clipboard = shown;
        note.Tell(TextFormat.Fill(StringTables.Get(Texts.StartUp, "link_copied"), shown), ReadingTime);
    }

    public static LinkNote Build(SceneObject layer) =>
        layer.Add<LinkNote>(link => link.note = PassingNote.Build(layer, new(0.5f, 0), Width, Theme.Wide));
}
