namespace Vantor.UI;

/// <summary>The page in a building's 3D room. If it can't be loaded, the player returns to the city, because the room has no other page.</summary>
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
