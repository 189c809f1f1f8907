namespace Vantor.UI;

/// <summary>Page over a visited city. It shows the owner and has buttons to return home or to visit the next city.</summary>
public class VisitingCityView : Component
{
    public Image avatar = null!;
    public Text nameText = null!, networthText = null!;

    AddressableAsset<Picture>? character;
    readonly SingleTaskRunner returnRunner = new();

    static VisitCityData Visit => GameData.Get<RuntimeVisitCityScriptable>().Data;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("visiting").FillParent();
        var view = AddOwnerCard(root);
        root.AddRow(view.BuildButtons, Theme.SpacingM, name: "ways")
            .PinAt(Anchor.Bottom, size: new(560, Theme.ButtonHeight), offset: new(0, Theme.SpacingL));

        var fade = root.Add<CanvasGroupTransition>();
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onEnterPage.Add(view.FillView);
        return page;
    }

    void BuildButtons(SceneObject row)
    {
        var homeButton = row.AddActionButton(ButtonStyle.Accent, CityPanelFactory.GetCityText("visit_home"), ReturnToMyCity);
        homeButton.Object.Add<BackButtonUI>(back => back.button = homeButton.button);
        row.AddActionButton(ButtonStyle.Navigation, CityPanelFactory.GetCityText("visit_next"), VisitAnotherCity);
    }

    /// <summary>Builds the card with the name and net worth of the city's owner.</summary>
    public static VisitingCityView AddOwnerCard(SceneObject parent) => parent.Add<VisitingCityView>(view => view.BuildOwnerCard(parent));

    void BuildOwnerCard(SceneObject parent)
    {
        var card = parent.AddChild("host").PinAt(Anchor.TopLeft, size: new(370, 92), offset: new(Theme.SpacingL, -Theme.SpacingM));
        card.AddBackground(Theme.Pill with { CornerRadius = 26 });
        BuildPortrait(card);

        // to the right of the portrait, the name above the net worth
        const float TextLeft = 98;
        nameText = card.AddEmptyText(Theme.TextOnGlass with { FontSize = 22, Align = TextAlign.Left });
        nameText.PinAt(Anchor.TopLeft, size: new(260, 32), offset: new(TextLeft, -12));
        card.AddIcon("net_worth", 30).PinAt(Anchor.BottomLeft, size: new(30), offset: new(TextLeft, 12));
        networthText = card.AddEmptyText(Theme.TextOnGlass with { Align = TextAlign.Left });
        networthText.PinAt(Anchor.BottomLeft, size: new(220, 30), offset: new(TextLeft + 36, 12));
    }

    /// <summary>Builds the owner's portrait on a round disc, at the left end of the card.</summary>
    void BuildPortrait(SceneObject card)
    {
        const float AvatarSize = 76;
        card.AddChild("disc").PinAt(Anchor.Left, size: new(80), offset: new(6, 0)).Add<BoxGraphic>(static shape => shape.Style = Theme.Disc);
        avatar = card.AddEmptyPicture(AvatarSize);
        avatar.PinAt(Anchor.Left, size: new(AvatarSize), offset: new(8, 0));
        avatar.Style = CharacterFactory.GetRoundPortraitStyle(AvatarSize);
    }

    public void FillView()
    {
        nameText.Content = PlayerNameText.GetDisplayName(Visit.username);
        networthText.Content = HelperConvertAndFormat.FormatNumber(Visit.networth, abbreviate: false);
        ShowAvatar().Forget();
    }

    async Task ShowAvatar()
    {
        var loaded = await HelperCore.LoadCharacter(Visit.avatarIndex, avatar, character);
        if (IsDestroyed)
            loaded?.Dispose();
        else
            character = loaded;
    }

    protected override void OnDestroyed() => character?.Dispose();

    public void ReturnToMyCity() => returnRunner.RunUnlessBusy(Visit.FinishVisitAndReload).Forget();

    public void VisitAnotherCity() => OfferNextVisit().Forget();

    /// <summary>Chooses another player, and asks whether to visit that player's city.</summary>
    static async Task OfferNextVisit()
    {
        var playerId = await Visit.ChooseRandomPlayerId();
        if (playerId is null)
            return;

        Send(new TriggerSetupVisit(playerId, CityVisitOrigin.ANOTHER_CITY_BUTTON));
        Send(new TriggerOpenPopup(CityPages.VisitPopup));
    }
}
