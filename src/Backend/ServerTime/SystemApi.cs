/*
 * Asks the platform for its time and wraps the reply in a JoybayTime; an exception on the way is
 * logged and comes back as an error Outcome.
 */
using Skyloom.Joybay.System;

namespace Skyloom.Joybay
{
    /// <summary>Provides the time of the platform's clock.</summary>
    public interface ISystemApi
    {
        Task<Outcome<JoybayTime, ApiError>> RequestTime();
    }
}

namespace Skyloom.Joybay.System
{
    public sealed class SystemApi(PlatformObject system) : PlatformUnit(system), ISystemApi
    {
        public async Task<Outcome<JoybayTime, ApiError>> RequestTime()
        {
            try
            {
                // The await keeps the call inside the try block, so that a failure of the pending
                // task is caught here as well.
                return await Request(PlatformMethods.RequestTime, [], time => new JoybayTime(time), ApiError.From);
            }
            catch (Exception exception)
            {
                SkyloomEngineLogging.Exception(exception);
                return Outcome<JoybayTime, ApiError>.ErrorFrom(SdkErrorReport.CrossPlatformInternal(), ApiError.From);
            }
        }
    }
}
