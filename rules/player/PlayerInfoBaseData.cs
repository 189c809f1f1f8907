namespace Vantor.RuntimeData;

public class PlayerInfoBaseData
{
    public string username = "";
    public int avatarIndex;
}
