namespace Vantor;

public static class BuffsRequests
{
    const int Repeats = 2;

    /// <summary>Hires a manager for the free first time.</summary>
    public static Task<WebResult<GameResponseBase>> PostBuffsFirstBuff(string id) =>
        new PostAPIWebRequest(EndpointType.PostBuffsFirstBuff)
        {
            Body = new FirstBuffRequest { buffId = id },
            canFail = true,
            canFailAutoRetriesCount = Repeats,
        }.Request<GameResponseBase>();
}
