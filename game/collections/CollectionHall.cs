namespace Vantor.UI;

/// <summary>The wall of the hall in the House of Collections, in which the niches are.</summary>
static class CollectionHall
{
    static readonly Lazy<Picture?> picture = new(static () => PictureFiles.Load(Path.Combine(ContentFolder.Find("art"), "collections.jpg")));

    public static void Build(SceneObject parent) => parent.Child("hall").Filling().Add<Image>(static image =>
    {
        image.Picture = picture.Value;
        image.Style = PictureStyle.Cover;
    });
}
