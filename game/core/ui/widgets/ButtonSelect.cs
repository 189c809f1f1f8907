namespace UI.Components;

/// <summary>Takes one of two colours: unselected, selected.</summary>
public class ButtonSelect : Component
{
    public Graphic buttonImage = null!;
    public Colour[] colors = [Colour.White, Colour.White];

    public void SelectButton(bool selected) => buttonImage.Tint = colors[selected ? 1 : 0];
}
