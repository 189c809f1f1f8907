namespace Vantor.UI;

/// <summary>Whether a unit has paid: the sum rolls up, and a picture says what to make of it.</summary>
public partial class UnitResultsView : Component
{
    public UIPage resultsPage = null!;
    public AuctionResultUpdatableValue profitUpdatableValue = null!;
    public AddressableScriptableReference<SettingsAuctionExperienceScriptable> auctionExperienceScriptable = new();

    /// <summary>For no band at all, then one for each band of profit.</summary>
    public List<SceneObject> profitGameObjects = [];
    public List<PlayAudioData> profitSounds = [];
    public Graphic lightBoxShadow = null!;
    public Colour defaultShadowColor = Colour.FromHex("FFD75E"), lossShadowColor = Colour.FromHex("C5352B");
    public PlayAudioData accountSound = new() { audioClip = AudioList.AUCTION_CLOSE_ACCOUNTING };

    public void FillAndOpen(int profitValue)
    {
        resultsPage.DoPageOpen();
        profitUpdatableValue.Reset();
        profitUpdatableValue.SetValue(profitValue);
        var band = auctionExperienceScriptable.Value.Data.CalculateProfitIndex(profitValue).Index + 1;
        var shown = Math.Min(band, profitGameObjects.Count - 1);
        foreach (var (index, picture) in profitGameObjects.Index())
            picture.SetActive(index == shown);
        Send(new TriggerAudio(profitSounds[Math.Min(band, profitSounds.Count - 1)]));
        lightBoxShadow.Tint = profitValue >= 1 ? defaultShadowColor : lossShadowColor;
        if (profitValue >= 1)
            Send(new TriggerAudio(accountSound));
    }
}
