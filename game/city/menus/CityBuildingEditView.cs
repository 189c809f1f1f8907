using static Vantor.CityPanelFactory;

namespace Vantor;

/// <summary>Page on which the player confirms or cancels the place of a building. The player pays for a new decoration by confirming its place.</summary>
public class CityBuildingEditView : Component
{
    public CityEditSystem? cityEditSystem;
    public ButtonUI confirmButton = null!;
    public CostButtonUI confirmWithCostButton = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("placement").FillParent();
        var view = root.Add<CityBuildingEditView>();

        var bar = root.AddRow(view.BuildButtons, Theme.SpacingM, new Insets(Theme.SpacingM), "bar");
        bar.Rect!.PlaceAtAnchor(Anchor.Bottom, size: new(460, Theme.ButtonHeight + 2 * Theme.SpacingM), offset: new(0, Theme.SpacingL));
        bar.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 22 });

        var transition = bar.AddScaleAndFadeTransition();
        return root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.BuildingPlacement];
            page.transitions = [transition];
            page.onEnterPage.Add(view.FillView);
        });
    }

    void BuildButtons(SceneObject bar)
    {
        bar.AddActionButton(ButtonStyle.Secondary, GetCityText("not_here"), CancelBuilding);
        confirmButton = bar.AddActionButton(ButtonStyle.Primary, GetCityText("build"), ConfirmBuilding, name: "confirm").PressOnEnterKey();
        confirmWithCostButton = bar.AddCostButton("", name: "confirm with cost");
        confirmWithCostButton.Object.SetSize(grow: 1);
        confirmWithCostButton.buttonUI.PressOnEnterKey().textButton!.Localize(GetCityText("build"));
    }

    public void FillView()
    {
        cityEditSystem = cityEditSystem.NullIfDestroyed() ?? World.Scenes.Find<CityEditSystem>();
        SetButtons();
    }

    /// <summary>Shows the confirm button with a price if the player pays by confirming, and otherwise the one without a price.</summary>
    public void SetButtons()
    {
        // the building whose place the player chooses
        var preview = cityEditSystem?.previewBuilding;
        var hasPrice = preview is not null && HasPrice(preview);
        if (hasPrice)
            confirmWithCostButton.FillCheckCostsButton(ConfirmBuilding, textButton: null, preview!.GetInitialCosts());

        confirmWithCostButton.Object.SetActive(hasPrice);
        confirmButton.Object.SetActive(!hasPrice);
    }

    /// <summary>Returns whether the player pays for a building when its place is confirmed.</summary>
    static bool HasPrice(BuildingView preview) =>
        preview.GetBuildingType() == BuildingType.DECORATION && !CityEditSystem.IsAlreadyPaid(preview) && preview.GetInitialCosts().Length > 0;

    public void ConfirmBuilding() => Send(new TriggerConfirmEditBuilding());

    public void CancelBuilding()
    {
        if (cityEditSystem?.previewBuilding is not null)
            Send(new TriggerCancelBuilding());
    }
}
