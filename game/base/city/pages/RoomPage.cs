namespace Vantor.UI;

/// <summary>The page inside a building's room. If loading fails, the player returns to the city, because the room has no other page.</summary>
public sealed class RoomPage : CustomUIPage
{
    protected override async Task LoadPage()
    {
        try
        {
            await base.LoadPage();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Object.Get<BaseBuildingMenu>()!.CloseAndReturnCityScene();
            throw;
        }
    }
}
