namespace Vantor.UI;

/// <summary>Shows a chapter of missions: its number, its name, its character and its postcard.</summary>
public class UIMissionChapter : Component, IDisposable
{
    const string CHAPTER_TITLE_LOCALIZATION = "chapter_number";

    public Text? chapterTitleText, chapterSubTtitleText, chapterIconText;
    public UICharacter? charater;
    public Image? chapterIcon;

    AddressableAsset<Picture>? chapterIconAsset;

    public MissionsChapterData? missionsChapterData { get; private set; }

    protected override void OnStarted() => StringTables.Changed += FillTexts;

    protected override void OnDestroyed()
    {
        StringTables.Changed -= FillTexts;
        Dispose();
    }

    public void Fill(MissionsChapterData chapter)
    {
        var isOther = missionsChapterData?.order != chapter.order;
        if (isOther)
            Dispose();
        missionsChapterData = chapter;
        FillTexts();
        if (!isOther)
            return;
        charater?.FillCharacter(chapter.character, ExpressionType.NONE).Forget();
        if (chapterIcon is not null)
            LoadIcon(chapterIcon, chapterIconAsset = new(chapter.chapterIconAddressableId)).Forget();
    }

    /// <summary>Loads and shows the postcard's picture, unless another chapter has been set in the meantime.</summary>
    async Task LoadIcon(Image image, AddressableAsset<Picture> asset)
    {
        if (await asset.Load() is { } picture && asset == chapterIconAsset)
            image.Picture = picture;
    }

    void FillTexts()
    {
        if (missionsChapterData is not { } chapter)
            return;
        chapterTitleText?.Content = TextFormat.Fill(StringTables.Get(Texts.Missions, CHAPTER_TITLE_LOCALIZATION),
            DataContainers.Get<SettingsMissionsScriptable>().Data.GetChapterIndex(chapter.order) + 1);
        chapterSubTtitleText?.Content = StringTables.Get(Texts.Missions, chapter.chapterTitleLocalization);
        chapterIconText?.Content = StringTables.Get(Texts.Missions, chapter.chapterIconLocalization);
    }

    /// <summary>Sets the colour of the postcard's picture: 0 is grey, 1 full colour.</summary>
    public void SetColour(float share) => chapterIcon?.Style = chapterIcon.Style with { Grey = 1 - share };

    /// <summary>Releases the picture and clears the chapter.</summary>
    public void Dispose()
    {
        chapterIconAsset?.Release();
        chapterIconAsset = null;
        missionsChapterData = null;
        chapterIcon?.Picture = null;
    }
}
