namespace Vantor;

partial class SpecialAuctionPopup
{
    const float Width = 520;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("special auction").FillParent();
        return home.Add<SpecialAuctionPopup>(view =>
        {
            var dialog = home.PlainDialog("", view.BuildContent, Width, view.ClosePopUp);
            // inside the window, so that it closes with the popup and doesn't react to items on the map
            CollectionItemView.Build(home.Find("window")!);
            view.title = home.Find("title")!.Get<Text>()!;
            dialog.AsPage(MapPages.SpecialAuction).onEnterPage.Add(view.FillPopUp);
        }).Object.Get<UIPage>()!;
    }

    void BuildContent(SceneObject body)
    {
        contentTransform = body;
        optionalImage = body.Picture(null, 100);
        collectionName = body.Text("", Theme.Heading with { Size = 24, Align = TextAlign.Centre });
        description = body.Text("", Theme.Body with { Align = TextAlign.Centre });
        finds = GreatCollectionRow.Build(body, 84);
        discoveries = GameplayFillBarInfo.Build(body);
        goToButton = body.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Map, "special_go"), GoToMap).PressOnEnter();
    }
}
