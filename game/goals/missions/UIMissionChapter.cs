namespace Vantor.UI;

/// <summary>Shows the data of one chapter of missions: its number, its name, its character and its postcard.</summary>
public class UIMissionChapter : Component, IDisposable
{
    const string CHAPTER_TITLE_LOCALIZATION = "chapter_number";

    /// <summary>The texts for the number of the chapter, for its name, and for the greeting on the postcard.</summary>
    public Text? chapterTitleText, chapterSubTtitleText, chapterIconText;
    public UICharacter? charater;
    public Image? chapterIcon;

    AddressableAsset<Picture>? chapterIconAsset;

    public MissionsChapterData? missionsChapterData { get; private set; }

    protected override void OnStarted() => StringTables.TextsChanged += FillTexts;

    protected override void OnDestroyed()
    {
        StringTables.TextsChanged -= FillTexts;
        Dispose();
    }

    public void Fill(MissionsChapterData chapter)
    {
        var isOtherChapter = missionsChapterData?.order != chapter.order;
        if (isOtherChapter)
            RemoveShownChapter();

        missionsChapterData = chapter;
        FillTexts();

        // the same chapter has the same character and picture as before
        if (isOtherChapter)
            ShowCharacterAndPicture(chapter);
    }

    void ShowCharacterAndPicture(MissionsChapterData chapter)
    {
        charater?.FillCharacter(chapter.character, ExpressionType.NONE).Forget();
        if (chapterIcon is not null)
            ShowPicture(chapterIcon, chapter.chapterIconAddressableId).Forget();
    }

    /// <summary>Loads the picture of the postcard. Shows it only if the postcard still shows the same chapter when loading has finished.</summary>
    async Task ShowPicture(Image image, string address)
    {
        var requestedAsset = new AddressableAsset<Picture>(address);
        chapterIconAsset = requestedAsset;
        var picture = await requestedAsset.Load();
        var isStillNeeded = requestedAsset == chapterIconAsset;
        if (picture is not null && isStillNeeded)
            image.Picture = picture;
    }

    void FillTexts()
    {
        if (missionsChapterData is not { } chapter)
            return;

        var chapterNumber = GameData.MissionSettings.GetChapterIndex(chapter.order) + 1;
        chapterTitleText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Missions, CHAPTER_TITLE_LOCALIZATION), chapterNumber);

        // the name of the chapter, and the greeting on its postcard
        chapterSubTtitleText?.Content = StringTables.Get(TextTables.Missions, chapter.chapterTitleLocalization);
        chapterIconText?.Content = StringTables.Get(TextTables.Missions, chapter.chapterIconLocalization);
    }

    /// <summary>Sets how colourful the postcard's picture is.</summary>
    /// <param name="saturation">0 for a grey picture, up to 1 for full colours.</param>
    public void SetColour(float saturation) => chapterIcon?.Style = chapterIcon.Style with { Greyness = 1 - saturation };

    public void Dispose() => RemoveShownChapter();

    /// <summary>Removes the data of the chapter that was shown, and releases its picture.</summary>
    void RemoveShownChapter()
    {
        chapterIconAsset?.Release();
        chapterIconAsset = null;
        missionsChapterData = null;
        chapterIcon?.Picture = null;
    }
}
