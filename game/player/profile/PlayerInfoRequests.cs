namespace Vantor
{
    public static class PlayerInfoRequests
    {
        /// <summary>Changes the player's name and picture.</summary>
        public static Task<WebResult<PlayerInfoResponse>> PutUpdatePlayerData(PlayerInfoData playerInfo)
        {
            var request = new PutAPIWebRequest(EndpointType.PutUpdatePlayerInfo);
            request.AddSerializeObjectBody(new PlayerInfoResponse { playerInfo = playerInfo });
            return request.Request<PlayerInfoResponse>();
        }
    }
}

namespace Vantor.RuntimeData
{
    public static class PlayerInfoExtensions
    {
        extension(PlayerInfoData info)
        {
            /// <summary>Sends a changed profile, and takes over what the server made of it.</summary>
            public async Task<WebResult<PlayerInfoResponse>> UpdatePlayerInfo(PlayerInfoData playerInfo)
            {
                var result = await PlayerInfoRequests.PutUpdatePlayerData(playerInfo);
                if (result.isSuccess && result.Result?.playerInfo is { } answer)
                {
                    info.UpdateValues(answer);
                    Send(new OnPlayerInfoIsChange(info));
                }
                return result;
            }
        }
    }
}
